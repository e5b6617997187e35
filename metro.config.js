const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The settings of a build become part of its files: those of another build must not come from the cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('DURIV_'));
config.cacheVersion = JSON.stringify(settings.sort());

// A module runs when it is first needed: a start would otherwise run nearly all of them.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...about) => {
  const options = await getTransformOptions(...about);
  return { ...options, transform: { ...options.transform, inlineRequires: true } };
};

module.exports = config;
