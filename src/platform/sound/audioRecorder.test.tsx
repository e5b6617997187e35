import { renderHook } from '@testing-library/react-native';
import { useFileRecorder } from './audioRecorder';

/** Like Android: a prepared recorder must be stopped before it can be prepared again. */
const mockDevice = {
  isPrepared: false,
  isTaken: true,
  async prepareToRecordAsync() {
    if (mockDevice.isPrepared) throw new Error('Already prepared');
    mockDevice.isPrepared = true;
  },
  record() {
    if (mockDevice.isTaken) throw new Error('start failed');
  },
  async stop() {
    mockDevice.isPrepared = false;
  },
};
jest.mock('expo-audio', () => ({ RecordingPresets: {}, useAudioRecorder: () => mockDevice }));

test('a recording can start after another app has used the microphone', async () => {
  const { current: recorder } = renderHook(useFileRecorder).result;
  await recorder.prepare();
  expect(recorder.record).toThrow('start failed');
  mockDevice.isTaken = false;
  await recorder.prepare();
  recorder.record();
});
