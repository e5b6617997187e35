import { requestedOrientations } from '@test/platform/screen/screenOrientation';
import { setScreenSize } from '@test/platform/screen/screenSize';
import { holdRotation, isPhone, lockAppPortrait, lockOrientation } from './orientationPolicy';

beforeEach(() => {
  jest.useFakeTimers();
  requestedOrientations.length = 0;
  setScreenSize(390, 844);
});
afterEach(() => jest.useRealTimers());

test.each([
  [390, 844, true],
  [844, 390, true],
  [600, 960, false],
])('a screen of %i × %i is a phone: %s', (width, height, phone) => {
  setScreenSize(width, height);
  expect(isPhone()).toBe(phone);
  lockAppPortrait();
  expect(requestedOrientations).toEqual([phone ? 'portrait' : 'any']);
});

test('a phone can turn until the last hold is released', () => {
  const releaseVideo = holdRotation();
  const releaseComputer = holdRotation();
  releaseVideo();
  releaseVideo();
  lockAppPortrait();
  expect(requestedOrientations).toEqual([]);
  releaseComputer();
  lockAppPortrait();
  expect(requestedOrientations).toEqual(['portrait']);
});

test.each([
  ['three times when the phone does not follow', 'landscape', 3, () => {}],
  ['once when it follows', 'landscape', 1, () => setScreenSize(844, 390)],
  ['once on a tablet', 'landscape', 1, () => setScreenSize(800, 1280)],
  ['once for any', 'any', 1, () => {}],
] as const)('an orientation is asked for %s', (_, orientation, times, meanwhile) => {
  meanwhile();
  lockOrientation(orientation, () => true);
  jest.runAllTimers();
  expect(requestedOrientations).toHaveLength(times);
});

test("a turn isn't requested again after its page has closed", () => {
  let onPage = true;
  lockOrientation('landscape', () => onPage);
  onPage = false;
  jest.runAllTimers();
  expect(requestedOrientations).toHaveLength(1);
});
