import type { ExpoConfig } from 'expo/config';

const env = process.env;

const config: ExpoConfig = {
  name: 'QEL AI',
  slug: 'duriv',
  scheme: 'duriv',
  version: '1.0.0',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  platforms: ['android', 'web'],
  icon: './assets/icon.png',
  android: {
    // Android refuses a name without a dot.
    package: 'app.duriv',
    allowBackup: false,
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/icon.png' },
  plugins: [
    ['expo-router', { root: 'src/routes', sitemap: false }],
    'expo-secure-store',
    'expo-localization',
    'expo-notifications',
    [
      'expo-sharing',
      { android: { enabled: true, singleShareMimeTypes: ['*/*'], multipleShareMimeTypes: ['*/*'] } },
    ],
  ],
  experiments: { typedRoutes: true, reactCompiler: false },
  extra: {
    internationalOrigin: env.DURIV_INTERNATIONAL_ORIGIN,
    mainlandOrigin: env.DURIV_MAINLAND_ORIGIN,
    webOrigin: env.DURIV_WEB_ORIGIN,
    webAliasHost: env.DURIV_WEB_ALIAS_HOST,
    googleWebClientId: env.DURIV_GOOGLE_WEB_CLIENT_ID,
    weChatAppId: env.DURIV_WECHAT_APP_ID,
    buildChannel: env.DURIV_BUILD_CHANNEL,
    crashReportAddress: env.DURIV_CRASH_REPORT_ADDRESS,
  },
};

export default config;
