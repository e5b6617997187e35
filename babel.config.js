module.exports = (api) => {
  const isForBrowsers = api.caller((caller) => caller?.platform === 'web');
  if (!isForBrowsers) return { presets: ['babel-preset-expo'] };
  return {
    presets: [['babel-preset-expo', { worklets: false, reanimated: false }]],
    // Only phones need the text of each animation beside its code.
    plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]],
  };
};
