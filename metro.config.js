const { getDefaultConfig } = require('expo/metro-config');

// The page loads what these share with other screens; patches/ teaches the bundler to read this.
process.env.BRIVOLA_START_ENTRIES = [
  '/src/screens/_layout.tsx',
  '/src/screens/(tabs)/_layout.tsx',
  '/src/screens/(tabs)/index.tsx',
].join(',');

const config = getDefaultConfig(__dirname);

// Forms name their errors by keys of our own, so the schema library's fifty languages stay out.
config.resolver.resolveRequest = (context, name, platform) =>
  name.endsWith('/locales/index.js') && context.originModulePath.includes('/node_modules/zod/')
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

module.exports = config;
