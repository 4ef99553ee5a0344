const { getDefaultConfig } = require('expo/metro-config');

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
