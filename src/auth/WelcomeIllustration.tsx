export function WelcomeIllustration() {
  return null;
}
