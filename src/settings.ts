/**
 * Settings of the build; .env.example tells what each one is. The values here serve development:
 * metro.config.js refuses a production build that would fall back on one that matters.
 */
export const settings = {
  /** Address of the hosted backend project. */
  backendUrl: process.env.EXPO_PUBLIC_BACKEND_URL || 'http://localhost:54321',
  /** The backend's publishable key; this one is every local backend's. */
  backendKey: process.env.EXPO_PUBLIC_BACKEND_KEY || 'sb_publishable_local',
  /** Host that serves listing photos and resizes them; empty: the backend's own public addresses. */
  mediaUrl: process.env.EXPO_PUBLIC_MEDIA_URL || '',
  /** Where the web app and its links live. */
  webOrigin: process.env.EXPO_PUBLIC_WEB_ORIGIN || 'http://localhost:8081',
  captchaSiteKey: process.env.EXPO_PUBLIC_CAPTCHA_SITE_KEY || 'development',
  /** The captcha service's script; the local commands name one that passes by itself. */
  captchaScriptUrl:
    process.env.EXPO_PUBLIC_CAPTCHA_SCRIPT_URL ||
    'https://challenges.cloudflare.com/turnstile/v0/api.js',
  /** Google's client id of the web application; empty: no sign-in with Google is offered. */
  googleWebClientId: process.env.EXPO_PUBLIC_GOOGLE_WEB_CLIENT_ID || '',
  googleIosClientId: process.env.EXPO_PUBLIC_GOOGLE_IOS_CLIENT_ID || '',
  /** What crash reports are filed under; anything but the stores' and the web app's builds is development. */
  environment: process.env.NODE_ENV === 'production' ? 'production' : 'development',
  /** Address that crash reports go to; empty: none are sent. */
  crashReportUrl: process.env.EXPO_PUBLIC_CRASH_REPORT_URL || '',
  supportEmail: process.env.EXPO_PUBLIC_SUPPORT_EMAIL || 'soporte@brivola.mx',
  /** Who runs the service, as the terms and the privacy notice name them. */
  operatorName: process.env.EXPO_PUBLIC_OPERATOR_NAME || 'Brivola',
  operatorAddress: process.env.EXPO_PUBLIC_OPERATOR_ADDRESS || 'Ciudad de México, México',
  /** The providers that the operator chose; empty: the documents describe them without a name. */
  aiProviderName: process.env.EXPO_PUBLIC_AI_PROVIDER_NAME || '',
  mailProviderName: process.env.EXPO_PUBLIC_MAIL_PROVIDER_NAME || '',
  webHostName: process.env.EXPO_PUBLIC_WEB_HOST_NAME || '',
} as const;
