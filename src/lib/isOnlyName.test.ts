/*
 * Checks the limits of length and the signs of contact that separate names from messages.
 */
import { isOnlyName } from './isOnlyName';

// With Chinese letters the limit is 8 instead of 24: "欧阳娜娜" has 4, the last row 12.
test.each([
  ['María F. O’Neill-Lang', true],
  ['Ben_01 🎸', true],
  ['欧阳娜娜', true],
  ['Your account is locked. Call us now', false],
  ['Call 0900 12345', false],
  ['Log in at bank.com', false],
  ['账号已冻结请立即致电客服', false],
])('%s is a name and nothing else: %s', (name, expected) => {
  expect(isOnlyName(name)).toBe(expected);
});
