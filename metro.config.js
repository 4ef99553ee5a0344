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

// Parts of libraries that the app never runs, as [the importing folder, the end of the import].
const LEFT_OUT = [
  // Forms name their errors by keys of our own, not in fifty languages.
  ['/node_modules/zod/', '/locales/index.js'],
  // Tables for analytics.
  ['/node_modules/@supabase/storage-js/', 'iceberg-js'],
];
const LEFT_OUT_OF_RELEASES = [
  ...LEFT_OUT,
  // A check of versions that only development makes.
  ['/node_modules/react-native-reanimated/', '/validate-worklets-version'],
];

config.resolver.resolveRequest = (context, name, platform) =>
  (context.dev ? LEFT_OUT : LEFT_OUT_OF_RELEASES).some(
    ([importer, end]) => name.endsWith(end) && context.originModulePath.includes(importer),
  )
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

// With this first line Chrome compiles the page's script on another thread while it arrives, instead
// of function by function on the thread that builds the first screen.
const serialize = config.serializer.customSerializer;
config.serializer.customSerializer = Object.assign(async (...input) => {
  const output = await serialize(...input);
  for (const file of output.artifacts ?? []) {
    if (!file.filename.includes('/web/entry-')) continue;
    if (file.type === 'js') file.source = `//# allFunctionsCalledOnLoad\n${file.source}`;
    if (file.type === 'map') {
      const map = JSON.parse(file.source);
      file.source = JSON.stringify({ ...map, mappings: `;${map.mappings}` });
    }
  }
  return output;
}, serialize);

module.exports = config;
