let activeScreen: string | null = null;

/** The path on show while somebody is signed in; decides whether a banner is worth showing. */
export function setActiveScreen(path: string | null) {
  activeScreen = path;
}

export const getActiveScreen = () => activeScreen;
