import { TextDecoder, TextEncoder } from 'node:util';

// jsdom lacks these, and URLs can't be parsed without them.
Object.assign(globalThis, { TextEncoder, TextDecoder });

jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
jest.mock('@react-native-community/netinfo', () =>
  jest.requireActual('@react-native-community/netinfo/jest/netinfo-mock'),
);
jest.mock('@/platform/system/notifications', () => jest.requireActual('@test/platform/system/notifications'));
jest.mock('@/platform/accounts/googleAccount', () =>
  jest.requireActual('@test/platform/accounts/googleAccount'),
);
jest.mock('@testing-library/react-native', () => {
  const library = jest.requireActual('@testing-library/react-native');
  // Long, since busy machines are slow and a view's first drawing loads modules.
  library.configure({ asyncUtilTimeout: 60_000 });
  return library;
});
// The library's own mock has no calendar.
jest.mock('expo-localization', () => ({
  ...jest.requireActual('expo-localization'),
  getCalendars: () => [{ timeZone: 'UTC' }],
}));
jest.mock('react-native-blob-util', () => ({ MediaCollection: { copyToMediaStore: jest.fn() } }));
jest.mock('react-native-webview', () => ({ WebView: 'WebView' }));
jest.mock('expo-video', () => {
  const player = { status: 'loading', play() {}, addListener: () => ({ remove() {} }) };
  return { VideoView: 'VideoView', useVideoPlayer: () => player };
});
jest.mock('expo-audio', () => ({
  RecordingPresets: {},
  createAudioPlayer: jest.fn(),
  setAudioModeAsync: jest.fn(async () => {}),
}));
// With Node's Buffer the package would use Node's own decoders, which phones don't have.
jest.mock('@exodus/bytes/encoding-browser.js', () => ({}));
