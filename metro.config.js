const { getDefaultConfig } = require('expo/metro-config');

// Without these a production build would talk to a developer's machine or name nobody real.
const missing = [
  'EXPO_PUBLIC_BACKEND_URL',
  'EXPO_PUBLIC_BACKEND_KEY',
  'EXPO_PUBLIC_WEB_ORIGIN',
  'EXPO_PUBLIC_CAPTCHA_SITE_KEY',
  'EXPO_PUBLIC_SUPPORT_EMAIL',
  'EXPO_PUBLIC_OPERATOR_NAME',
  'EXPO_PUBLIC_OPERATOR_ADDRESS',
].filter((name) => !process.env[name]);
if (process.env.NODE_ENV === 'production' && missing.length > 0) {
  throw new Error(`A production build needs ${missing.join(', ')}: see .env.example.`);
}

const config = getDefaultConfig(__dirname);

// The workbench (the gallery) is in no build that ships; journeys ask for one that has it.
if (process.env.NODE_ENV === 'production' && !process.env.BRIVOLA_WITH_WORKBENCH) {
  config.resolver.blockList = [config.resolver.blockList ?? [], /\(workbench\)/].flat();
}

// Settings are written into the compiled files, so the cache must not outlive their values.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

// Forms name their errors by keys of our own, so the schema library's fifty languages stay out.
config.resolver.resolveRequest = (context, name, platform) =>
  name.endsWith('/locales/index.js') && context.originModulePath.includes('/node_modules/zod/')
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

module.exports = config;
