/** The plugin lengthens this list in its own options with every file, and jest would cache nothing. */
const keptOptions = (options) => Object.defineProperty(options, 'importForwarding', { get() {}, set() {} });

module.exports = (api) => {
  const isForBrowsers = api.caller((caller) => caller?.platform === 'web');
  const isForTests = api.caller((caller) => caller?.bundler === 'jest');
  if (!isForBrowsers && !isForTests) return { presets: ['babel-preset-expo'] };
  // Only phones need the text of each animation beside its code.
  const animations = ['react-native-worklets/plugin', keptOptions({ omitNativeOnlyData: true })];
  return {
    presets: [['babel-preset-expo', { worklets: false, reanimated: false }]],
    // Tests wait longest for the library's own ones, and play none of them.
    overrides: [{ exclude: isForTests ? /node_modules/ : [], plugins: [animations] }],
  };
};
