import { TextDecoder, TextEncoder } from 'node:util';

// A page of jsdom lacks them, and addresses can't be read without.
Object.assign(globalThis, { TextEncoder, TextDecoder });

// The device's own modules are not there when tests run.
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
  // Busy machines are slow, and what a view loads when it is first drawn may not be ready for tests yet.
  library.configure({ asyncUtilTimeout: 60_000 });
  return library;
});
// The library's own double gives no calendar.
jest.mock('expo-localization', () => ({
  ...jest.requireActual('expo-localization'),
  getCalendars: () => [{ timeZone: 'UTC' }],
}));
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
// It takes Node's Buffer for a sign of Node's own decoders, which phones don't have.
jest.mock('@exodus/bytes/encoding-browser.js', () => ({}));
