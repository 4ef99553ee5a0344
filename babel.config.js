// A browser runs worklets as plain functions and has no use for a second copy of them as text.
const webWorklets = { plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]] };

module.exports = (api) => {
  const isWeb = api.caller((caller) => caller?.platform === 'web');
  return {
    presets: isWeb
      ? [webWorklets, ['babel-preset-expo', { worklets: false, reanimated: false }]]
      : ['babel-preset-expo'],
    // Jest runs CommonJS, which has no import().
    env: { test: { plugins: ['@babel/plugin-transform-dynamic-import'] } },
  };
};
