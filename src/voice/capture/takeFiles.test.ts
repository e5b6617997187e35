/*
 * Checks that a recording survives a failed transcription while ordinary timers don't fire: the
 * fake clock is never advanced, and only the mocked `wakeInBackground` lets the code go on.
 */
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { transcribeTake } from './takeFiles';

jest.mock('@/platform/system/wakeInBackground', () => ({
  wakeInBackground: (_: number, wake: () => void) => setImmediate(wake),
}));

test.each([
  ['a lost connection', async () => Promise.reject(new ApiError(0, 'Network error'))],
  ['a connection without answers', () => new Promise<never>(() => {})],
])('in the background, where timers stand still, %s keeps the recording', async (_, transcribe) => {
  // `setImmediate` stays real because the mock above needs it; without it, nothing would end the
  // waiting.
  jest.useFakeTimers({ doNotFake: ['setImmediate'] });
  jest.spyOn(api, 'transcribe').mockImplementation(transcribe);
  const kept = { text: '', outcome: 'failed', uri: 'file:///take.wav' };
  expect(await transcribeTake('file:///take.wav', 'en')).toEqual(kept);
  jest.useRealTimers();
});
