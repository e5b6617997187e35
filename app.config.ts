import type { ExpoConfig } from 'expo/config';
import { AndroidConfig, withAndroidManifest, withGradleProperties } from 'expo/config-plugins';

const env = process.env;

const INK = '#111218';

/** A build that no store hands out brings its own successor. Stores refuse apps that could install others. */
const INSTALLS = 'android.permission.REQUEST_INSTALL_PACKAGES';
const isForStore = ['play', 'cnstore'].includes(env.DURIV_BUILD_CHANNEL ?? '');

/** Files of these types offer the app under "Open with". */
const OPENED_TYPES = [
  'text/*',
  'image/*',
  'audio/*',
  'video/*',
  'application/pdf',
  'application/epub+zip',
  'application/rtf',
  'application/json',
  'application/xml',
  'application/msword',
  'application/vnd.ms-excel',
  'application/vnd.ms-powerpoint',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  'application/vnd.openxmlformats-officedocument.presentationml.presentation',
];

/** New versions of the scripts come from here, signed: without the certificate anybody on the way could change them. */
const updateAddress = env.DURIV_UPDATE_ADDRESS;
const updateCertificate = env.DURIV_UPDATE_CERTIFICATE;
if (updateAddress && !updateCertificate)
  throw new Error('DURIV_UPDATE_ADDRESS needs DURIV_UPDATE_CERTIFICATE: unsigned scripts would run.');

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
    // Stores and installed apps know us by it.
    package: 'io.duriv.mobile',
    allowBackup: false,
    // Without it, no push message reaches a phone.
    googleServicesFile: env.DURIV_GOOGLE_SERVICES_FILE,
    // Without it, reminders come when the phone next wakes up.
    permissions: ['android.permission.SCHEDULE_EXACT_ALARM', ...(isForStore ? [] : [INSTALLS])],
    // Comes with every new project: drawing over other apps.
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW', ...(isForStore ? [INSTALLS] : [])],
    adaptiveIcon: {
      foregroundImage: './assets/mark-light.png',
      monochromeImage: './assets/mark-light.png',
      backgroundColor: INK,
    },
    intentFilters: [
      { action: 'VIEW', category: ['DEFAULT'], data: OPENED_TYPES.map((mimeType) => ({ mimeType })) },
    ],
  },
  // Scripts never meet native code that they weren't built for.
  runtimeVersion: { policy: 'fingerprint' },
  updates: updateAddress
    ? {
        url: updateAddress,
        codeSigningCertificate: updateCertificate,
        codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' },
      }
    : { enabled: false },
  web: { bundler: 'metro', output: 'single', favicon: './assets/icon.png' },
  plugins: [
    ['expo-router', { root: 'src/routes', sitemap: false }],
    'expo-secure-store',
    'expo-localization',
    [
      'expo-splash-screen',
      {
        image: './assets/mark-dark.png',
        // The mark fills less than half of its picture, as launchers want it.
        imageWidth: 230,
        backgroundColor: '#FFFFFF',
        dark: { image: './assets/mark-light.png', backgroundColor: '#212121' },
      },
    ],
    ['expo-notifications', { icon: './assets/notification.png', color: INK, defaultChannel: 'reminders' }],
    ['expo-video', { supportsPictureInPicture: false, supportsBackgroundPlayback: false }],
    ['expo-audio', { enableBackgroundPlayback: false }],
    ['expo-camera', { barcodeScannerEnabled: false }],
    // For the strip of recent photos. Without the list it would ask for music as well.
    ['expo-media-library', { granularPermissions: ['photo', 'video'] }],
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
    humanCheckOrigin: env.DURIV_HUMAN_CHECK_ORIGIN,
    buildChannel: env.DURIV_BUILD_CHANNEL,
    financeTerminal: env.DURIV_FINANCE_TERMINAL,
    crashReportAddress: env.DURIV_CRASH_REPORT_ADDRESS,
  },
};

/** The PDF view brings a downloader along. It reads files of ours only, and needs none of what it asks for. */
const DOWNLOADER = 'com.ReactNativeBlobUtil';
const NOT_NEEDED = ['WAKE_LOCK', 'ACCESS_WIFI_STATE', 'DOWNLOAD_WITHOUT_NOTIFICATION'];

const roomy = withGradleProperties(config, (mod) => {
  // Unsent messages lie there, too: at 6 MB, its own limit, the storage takes nothing more.
  mod.modResults.push({ type: 'property', key: 'AsyncStorage_db_size_in_MB', value: '50' });
  return mod;
});

export default withAndroidManifest(roomy, (mod) => {
  const { manifest } = AndroidConfig.Manifest.ensureToolsAvailable(mod.modResults);
  const refused = NOT_NEEDED.map((name) => ({
    // Other libraries keep theirs.
    $: { 'android:name': `android.permission.${name}`, 'tools:node': 'remove', 'tools:selector': DOWNLOADER },
  }));
  manifest['uses-permission'] = [...(manifest['uses-permission'] ?? []), ...refused];
  // Other apps could lay their screens over ours, as if they were part of it.
  AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults).$['android:taskAffinity'] = '';
  return mod;
});
