const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The settings of a build become part of its files: those of another build must not come from the cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('DURIV_'));
config.cacheVersion = JSON.stringify(settings.sort());

module.exports = config;
