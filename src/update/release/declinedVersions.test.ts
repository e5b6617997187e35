import { isSkipped, REMIND_AGAIN_MS, skipVersion, snoozeVersion } from './declinedVersions';

const areSkipped = (...codes: number[]) => Promise.all(codes.map(isSkipped));

test('skipping a build also skips older ones; snoozing affects one build for a day', async () => {
  jest.useFakeTimers();
  expect(await areSkipped(118, 120)).toEqual([false, false]);
  skipVersion(120);
  snoozeVersion(122);
  expect(await areSkipped(118, 120, 121, 122)).toEqual([true, true, false, true]);
  jest.advanceTimersByTime(REMIND_AGAIN_MS);
  expect(await areSkipped(120, 122)).toEqual([true, false]);
});
