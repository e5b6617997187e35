import { fileSystemByObject, fileSystemByPath } from './files';
import type { Behaviour } from './functions';
import { device, hardware } from './given';
import { streamedFetch } from './network';

const { secrets, disk } = hardware;

const granted = async () => ({
  granted: true,
  status: 'granted',
  canAskAgain: true,
  expires: 'never',
  accessPrivileges: 'all',
});
const permissions = (...names: readonly string[]) =>
  Object.fromEntries(
    names.flatMap((name) => [`get${name}Async`, `request${name}Async`]).map((name) => [name, granted]),
  );

const LOCALE = {
  languageTag: device.language,
  languageCode: device.language.slice(0, 2),
  regionCode: 'US',
  textDirection: 'ltr',
  decimalSeparator: '.',
  digitGroupingSeparator: ',',
  measurementSystem: 'us',
  currencyCode: 'USD',
  currencySymbol: '$',
  temperatureUnit: 'fahrenheit',
};

const PICTURE = { width: 1024, height: 768 };

/** Pictures are copied unchanged. */
const manipulate = (uri: string) => {
  const release = () => {};
  const saveAsync = async () => {
    const saved = `${disk.cache}${hardware.uuid()}.jpg`;
    disk.copy(uri, saved);
    return { ...PICTURE, uri: saved };
  };
  const renderAsync = async () => ({ ...PICTURE, saveAsync, release });
  return { resize() {}, rotate() {}, flip() {}, crop() {}, release, renderAsync };
};

const keep = (value: string, key: string) => void secrets.set(key, value);

/** What the functions of Expo's modules and shared objects do. Null: the module doesn't exist. */
export const expoBehaviours: Readonly<Record<string, Behaviour | null>> = {
  ExpoFetchModule: streamedFetch,
  ExponentFileSystem: fileSystemByPath,
  FileSystem: fileSystemByObject,
  ExponentConstants: {
    manifest: JSON.stringify({
      name: 'QEL AI',
      slug: 'duriv',
      scheme: 'duriv',
      version: '1.0.0',
      extra: device.extra,
    }),
    executionEnvironment: 'bare',
    statusBarHeight: 24,
    deviceName: 'Pixel',
    isDevice: true,
    sessionId: 'session',
  },
  ExpoLocalization: {
    getLocales: () => [LOCALE],
    getCalendars: () => [{ calendar: 'gregory', uses24hourClock: true, firstWeekday: 1, timeZone: 'UTC' }],
  },
  Connections: {
    pause: (ms: number) => new Promise<void>((resolve) => void hardware.setTimeout(resolve, ms)),
  },
  ExpoFontLoader: { getLoadedFonts: () => [] },
  ExpoAsset: { downloadAsync: async (url: string) => url },
  ExpoSecureStore: {
    getValueWithKeyAsync: async (key: string) => secrets.get(key) ?? null,
    getValueWithKeySync: (key: string) => secrets.get(key) ?? null,
    setValueWithKeyAsync: async (value: string, key: string) => keep(value, key),
    setValueWithKeySync: keep,
    deleteValueWithKeyAsync: async (key: string) => void secrets.delete(key),
  },
  ExpoCrypto: {
    randomUUID: hardware.uuid,
    getRandomValues(array: Uint8Array) {
      for (let at = 0; at < array.length; at += 1) array[at] = Math.floor(Math.random() * 256);
      return array;
    },
  },
  ExpoUpdates: {
    isEnabled: false,
    // An update runs that was published without the settings of the build.
    isEmbeddedLaunch: false,
    manifestString: JSON.stringify({ metadata: {}, extra: { expoClient: { scheme: 'duriv' } } }),
    isEmergencyLaunch: false,
    emergencyLaunchReason: null,
    launchDuration: null,
    isUsingEmbeddedAssets: true,
    updateId: '',
    channel: '',
    runtimeVersion: '1',
    checkAutomatically: 'NEVER',
    commitTime: null,
    shouldDeferToNativeForAPIMethodAvailabilityInDevelopment: false,
    initialContext: {},
    localAssets: {},
  },
  ExpoApplication: {
    applicationName: 'QEL AI',
    applicationId: 'io.duriv.mobile',
    nativeApplicationVersion: '1.0.0',
    nativeBuildVersion: '1',
  },
  ExpoCamera: permissions('CameraPermissions', 'MicrophonePermissions'),
  ExponentImagePicker: permissions('CameraPermissions', 'MediaLibraryPermissions'),
  ExpoAudio: permissions('RecordingPermissions', 'NotificationPermissions'),
  AudioRecorder: { getStatus: () => ({ canRecord: true, isRecording: true, durationMillis: 0 }) },
  ExpoMediaLibrary: {
    ...permissions('Permissions'),
    MediaType: { photo: 'photo', video: 'video', audio: 'audio', unknown: 'unknown' },
    SortBy: { creationTime: 'creationTime', modificationTime: 'modificationTime', default: 'default' },
    CHANGE_LISTENER_NAME: 'mediaLibraryDidChange',
  },
  ExpoNotificationPermissionsModule: permissions('Permissions'),
  ExpoNotificationPresenter: { getPresentedNotificationsAsync: async () => [] },
  ExpoImageManipulator: { manipulate },

  // Developer tools, and modules of other apps.
  ExpoGo: null,
  ExpoAppMetrics: null,
  ExpoObserve: null,
};
