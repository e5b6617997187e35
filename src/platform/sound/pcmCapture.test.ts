import { createPcmCapture } from './pcmCapture';

/** As on phones, `stop` has no effect until the stream is open. */
const mockMicrophone = { isOpen: false, open: () => {} };
jest.mock('expo-audio', () => ({
  AudioModule: {
    AudioStream: class {
      addListener() {}
      start = () =>
        new Promise<void>((resolve) => {
          mockMicrophone.open = () => {
            mockMicrophone.isOpen = true;
            resolve();
          };
        });
      stop() {
        mockMicrophone.isOpen = false;
      }
    },
  },
}));

test('a recording that is stopped while the microphone opens releases it', async () => {
  const capture = createPcmCapture(() => {});
  const start = capture.start();
  capture.stop();
  mockMicrophone.open();
  await start;
  expect(mockMicrophone.isOpen).toBe(false);
});
