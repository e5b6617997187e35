/*
 * Checks isNewerVersion with names of equal and unequal length, and with a part that isn't a
 * number.
 */
import { isNewerVersion } from './versionNames';

test.each([
  ['1.10', '1.9', true],
  ['1.2', '1.2.0', false],
  ['1.2.1', '1.2', true],
  ['2', '10', false],
  ['2.0b', '1.0', false],
])('%s is newer than %s: %s', (name, than, answer) => {
  expect(isNewerVersion(name, than)).toBe(answer);
});
