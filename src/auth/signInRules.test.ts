/*
 * Checks which routes may be followed after signing in, how e-mail addresses are validated and
 * masked, and which detail stands for an account.
 */
import { config } from '@/config';
import { accountIdentity } from './accountIdentity';
import { isValidEmail, maskEmail, safeReturnTo } from './signInRules';

/**
 * The capital F at the end checks that the routes accept hexadecimal digits in either case.
 */
const ID = 'a0000000-0000-4000-8000-00000000000F';
const miniApp = (origin: string) =>
  `/app-run?url=${encodeURIComponent(`${origin}/api/apps/view/a0000000-0000-4000-8000-000000000001/`)}`;

// `RegExp.test` would turn the array in the last row into a matching string, so that row needs the
// check of the type.
test.each([
  ['a shared chat', `/shared-chat?token=${ID}`, true],
  ['a shared file', `/shared-file?token=${ID}`, true],
  ['an invitation to be friends', `/web/add/u/${ID}`, true],
  ['more behind the token', `/shared-chat?token=${ID}&next=/x`, false],
  ['a line break', `/shared-chat?token=${ID}\n`, false],
  ['another page', '/settings', false],
  ['an app of the product', miniApp(config.webOrigin), true],
  ['an app below the words of a link', `${miniApp(config.webOrigin)}&title=Locked`, false],
  ['an app of somebody else', miniApp('https://evil.example'), false],
  ['a script in place of an app', '/app-run?url=javascript:alert(1)', false],
  ['an address that can not be decoded', '/app-run?url=%', false],
  ['no text', [`/shared-chat?token=${ID}`], false],
])('signing in leads back to %s: %s', (_, route, followed) => {
  expect(safeReturnTo(route)).toBe(followed ? route : undefined);
});

// Masking does not depend on validity: "anna@example" is invalid but still masked, while "anna"
// has no domain and stays as it is.
test.each([
  [' anna@example.com ', true, 'a***@example.com'],
  ['a@b.c', true, 'a***@b.c'],
  ['anna@example', false, 'a***@example'],
  ['anna', false, 'anna'],
  ['an na@example.com', false, 'a***@example.com'],
])('address %j', (text, valid, masked) => {
  expect([isValidEmail(text), maskEmail(text)]).toEqual([valid, masked]);
});

// An empty phone counts as missing, and "github" is passed over for the next provider.
test.each([
  [{ phone: '+1555', email: 'a@b.c' }, '+1555'],
  [{ phone: '', email: 'a@b.c' }, 'a@b.c'],
  [{ phone: null, email: null, social_providers: ['github', 'wechat'] }, 'WeChat'],
  [null, ''],
])('%j is shown as %j', (account, shown) => {
  expect(accountIdentity(account)).toBe(shown);
});
