import type { ExpoConfig } from 'expo/config';
import {
  AndroidConfig,
  withAndroidManifest,
  withGradleProperties,
  withMainActivity,
} from 'expo/config-plugins';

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
    // Stores and phones take a build only in the place of one with a lower number.
    versionCode: Number(env.DURIV_BUILD_NUMBER || 1),
    allowBackup: false,
    // Without it, no push message reaches a phone.
    googleServicesFile: env.DURIV_GOOGLE_SERVICES_FILE,
    // Without it, reminders come when the phone next wakes up.
    permissions: ['android.permission.SCHEDULE_EXACT_ALARM', ...(isForStore ? [] : [INSTALLS])],
    blockedPermissions: [
      // Comes with every new project: drawing over other apps.
      'android.permission.SYSTEM_ALERT_WINDOW',
      // The PDF view brings a downloader along, but reads files of ours only.
      'android.permission.DOWNLOAD_WITHOUT_NOTIFICATION',
      ...(isForStore ? [INSTALLS] : []),
    ],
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
  experiments: { reactCompiler: false },
  extra: {
    internationalOrigin: env.DURIV_INTERNATIONAL_ORIGIN,
    mainlandOrigin: env.DURIV_MAINLAND_ORIGIN,
    webOrigin: env.DURIV_WEB_ORIGIN,
    webAliasHost: env.DURIV_WEB_ALIAS_HOST,
    googleWebClientId: env.DURIV_GOOGLE_WEB_CLIENT_ID,
    humanCheckOrigin: env.DURIV_HUMAN_CHECK_ORIGIN,
    buildChannel: env.DURIV_BUILD_CHANNEL,
    financeTerminal: env.DURIV_FINANCE_TERMINAL,
    crashReportAddress: env.DURIV_CRASH_REPORT_ADDRESS,
  },
};

const roomy = withGradleProperties(config, (mod) => {
  // Unsent messages lie there, too: at 6 MB, its own limit, the storage takes nothing more.
  mod.modResults.push({ type: 'property', key: 'AsyncStorage_db_size_in_MB', value: '50' });
  return mod;
});

/**
 * Android ends apps that are behind others. Who comes back starts the activity with what had opened it long ago: a
 * shared file would arrive a second time. What opens it now follows at once, before any script could hear of it.
 */
const ACTIVITY_CODE = [
  [
    'import android.os.Build\n',
    `import android.content.Intent
import android.content.res.Configuration
import android.graphics.Color
import android.net.Uri
`,
  ],
  ['import com.facebook.react.ReactActivity\n', 'import androidx.core.view.WindowCompat\n'],
  [
    '    super.onCreate(null)\n',
    `    val isOldIntent = (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (savedInstanceState != null || isOldIntent) intent = Intent(Intent.ACTION_MAIN)
`,
  ],
  [
    '  override fun onCreate(savedInstanceState: Bundle?) {\n',
    `  override fun onNewIntent(intent: Intent) {
    super.onNewIntent(intent)
    val isShare = intent.action == Intent.ACTION_SEND || intent.action == Intent.ACTION_SEND_MULTIPLE
    // As the sharing library names it when a share starts the app.
    val share = Uri.parse("${config.scheme}://expo-sharing")
    setIntent(if (isShare) Intent(intent).setAction(Intent.ACTION_VIEW).setData(share) else intent)
  }

  override fun onConfigurationChanged(newConfig: Configuration) {
    super.onConfigurationChanged(newConfig)
    // Else the bar with the phone's buttons stays white when the evening, or the user, makes everything dark.
    val isNight = (resources.configuration.uiMode and Configuration.UI_MODE_NIGHT_MASK) == Configuration.UI_MODE_NIGHT_YES
    // Before Android 10 the bar has a colour of its own, and before Android 8 it is always dark.
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) window.navigationBarColor = if (isNight) Color.BLACK else Color.WHITE
    WindowCompat.getInsetsController(window, window.decorView).isAppearanceLightNavigationBars = !isNight
  }

`,
  ],
] as const;

const awake = withMainActivity(roomy, (mod) => {
  // The project may have been made before.
  if (mod.modResults.contents.includes('onNewIntent')) return mod;
  for (const [place, code] of ACTIVITY_CODE) {
    if (!mod.modResults.contents.includes(place)) throw new Error(`The activity has no longer: ${place}`);
    mod.modResults.contents = mod.modResults.contents.replace(place, () => code + place);
  }
  return mod;
});

export default withAndroidManifest(awake, (mod) => {
  const app = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
  // Other apps could lay their screens over ours, as if they were part of it.
  app.$['android:taskAffinity'] = '';
  // On a phone in Arabic or Hebrew the whole app would be mirrored, and it speaks neither.
  app.$['android:supportsRtl'] = 'false';
  app.$['tools:replace'] = [app.$['tools:replace'], 'android:supportsRtl'].filter(Boolean).join(',');
  const weChatAppId = env.DURIV_WECHAT_APP_ID;
  if (weChatAppId)
    AndroidConfig.Manifest.addMetaDataItemToMainApplication(app, 'app.duriv.wechat.APP_ID', weChatAppId);
  return mod;
});
