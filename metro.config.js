const { readdirSync } = require('node:fs');
const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Browsers know all addresses before they have the screens.
const screens = readdirSync(join(__dirname, 'src/routes'), { recursive: true }).filter((file) =>
  file.endsWith('.tsx'),
);
process.env.EXPO_PUBLIC_SCREENS = JSON.stringify(
  screens.map((file) => `./${file.replaceAll('\\', '/')}`).sort(),
);

// The settings of a build become part of its files: those of another build must not come from the cache.
const settings = Object.entries(process.env).filter(([name]) => /^(DURIV|EXPO_PUBLIC)_/.test(name));
config.cacheVersion = JSON.stringify(settings.sort());

// A module runs when it is first needed: a start would otherwise run nearly all of them.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...about) => {
  const options = await getTransformOptions(...about);
  return { ...options, transform: { ...options.transform, inlineRequires: true } };
};

// Its main form hides from Metro what it needs: phones would end the app when it is first used.
const OWN_FORMS = { 'jsonc-parser': 'jsonc-parser/lib/esm/main.js' };
config.resolver.resolveRequest = (context, name, platform) =>
  context.resolveRequest(context, OWN_FORMS[name] ?? name, platform);

module.exports = config;
