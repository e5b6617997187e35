/*
 * Checks that known codes and whole sentences from the server get their own text, and other
 * messages the generic one.
 */
import { ApiError } from '@/api/request/apiError';
import { t } from '@/i18n/translation';
import { securityErrorText } from './securityErrors';

const GENERIC = 'Could not save. Please try again.';

// "constructor" is a property that plain objects inherit, and it must not pass for a known code.
test.each([
  ['resend_wait', 'Please wait a minute before requesting another code.'],
  ['原密码不正确', 'Incorrect current password.'],
  ['该账号名不可用', 'This QEL ID is unavailable. Choose another.'],
  ['some_new_word', GENERIC],
  ['constructor', GENERIC],
  ['', GENERIC],
])('the server says "%s"', (message, text) => {
  expect(securityErrorText(new ApiError(400, message), t)).toBe(text);
});
