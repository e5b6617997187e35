import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { transcribeTake } from './takeFiles';

jest.mock('@/platform/system/wakeInBackground', () => ({
  wakeInBackground: (_: number, wake: () => void) => setImmediate(wake),
}));

test.each([
  ['a line that is gone', async () => Promise.reject(new ApiError(0, 'Network error'))],
  ['a line that hangs', () => new Promise<never>(() => {})],
])(
  'behind other apps, where timers stand still, %s leaves the recording to be kept',
  async (_, transcribe) => {
    jest.useFakeTimers({ doNotFake: ['setImmediate'] });
    jest.spyOn(api, 'transcribe').mockImplementation(transcribe);
    const kept = { text: '', outcome: 'failed', uri: 'file:///take.wav' };
    expect(await transcribeTake('file:///take.wav', 'en')).toEqual(kept);
    jest.useRealTimers();
  },
);
