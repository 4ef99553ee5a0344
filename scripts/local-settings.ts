import { PUBLISHABLE_KEY } from '../local-backend/http';

/** The environment of an app that runs against a local backend. */
export const localSettings = ({ backend, web }: { backend: string; web: string }) => ({
  // An operator's .env names the real services.
  EXPO_NO_DOTENV: '1',
  EXPO_PUBLIC_BACKEND_URL: backend,
  EXPO_PUBLIC_BACKEND_KEY: PUBLISHABLE_KEY,
  EXPO_PUBLIC_MEDIA_URL: `${backend}/media`,
  EXPO_PUBLIC_WEB_ORIGIN: web,
  EXPO_PUBLIC_CAPTCHA_SITE_KEY: 'development',
  EXPO_PUBLIC_CAPTCHA_SCRIPT_URL: `${backend}/captcha/api.js`,
  EXPO_PUBLIC_SUPPORT_EMAIL: 'soporte@brivola.mx',
  EXPO_PUBLIC_OPERATOR_NAME: 'Brivola',
  EXPO_PUBLIC_OPERATOR_ADDRESS: 'Ciudad de México, México',
});
