/*
 * Tests the texts and passwords of sharing: which language is chosen, how placeholders are filled,
 * how refusals, access and times are worded. The copied text is also read back with the functions
 * that find links and passwords in messages, so its wording and that reader must change together.
 * The interface language is shared by the tests, so those that change it set it back to English.
 */
import { ApiError } from '@/api/request/apiError';
import { config } from '@/config';
import { applyLanguage } from '@/i18n/translation';
import { rememberPasswordInMessage, takeLinkPassword } from '@/render/links/linkPasswords';
import { readShareText } from '@/render/links/readShareText';
import { generateSharePassword, validSharePassword } from './sharePasswords';
import { fmtShare, shareLang, shareViewerT } from './shareTexts';
import { formatShareTime, shareAccessLabel, shareCopyText, unlockErrorText } from './shareWording';

// Case doesn't matter, a bare "zh" means simplified characters, and languages without own share
// texts get English.
test.each([
  ['zh-HK', 'zh-TW'],
  ['zh-Hant', 'zh-TW'],
  ['ZH', 'zh-CN'],
  ['zh-Hans', 'zh-CN'],
  ['ja', 'en'],
])('texts for %s are in %s', (tag, expected) => expect(shareLang(tag)).toBe(expected));

test('without a language, texts are in that of the interface', () => {
  applyLanguage('zh-TW');
  // An empty tag counts as no tag.
  expect([shareLang(), shareLang('')]).toEqual(['zh-TW', 'zh-TW']);
  applyLanguage('en');
});

// Languages such as Japanese and Korean are copied with the English lines.
test.each(['en', 'zh-CN', 'zh-TW', 'ja', 'ko', 'es', 'pt-BR', 'id', 'vi'] as const)(
  'link and password can be read from the text that is copied in %s',
  (language) => {
    applyLanguage(language);
    const link = 'https://harbour.example.com';
    // The title contains a link and a password label of its own, and the password contains a
    // colon. The reader must still find the real ones.
    const copied = shareCopyText('See https://example.com, Password: no', link, 'ab: cd');
    // Reading happens in English, so the language of the copied text has to be recognised from the
    // text itself.
    applyLanguage('en');
    expect(readShareText(copied)).toEqual({ link, password: 'ab: cd' });
    // Some text fields drop line breaks, so the lines must also be readable when joined.
    expect(readShareText(copied.replaceAll('\n', ''))).toEqual({ link, password: 'ab: cd' });
    expect(readShareText(` ${link} `)).toEqual({ link, password: null });
  },
);

test('the password in a message is remembered for the link in that message only', () => {
  const token = '00000000-0000-4000-8000-00000000000a';
  const link = `${config.webOrigin}/web/s/${token}`;
  const message = `Here:\n${shareCopyText('Boats', link, 'sail 42')}\nSee you!`;
  // Changing the last character of the token gives a link that isn't in the message, so nothing
  // may be remembered for the real one.
  rememberPasswordInMessage(link.replace(/a$/, 'b'), message);
  expect(takeLinkPassword(token)).toBeNull();
  rememberPasswordInMessage(link, message);
  expect(takeLinkPassword(token)).toBe('sail 42');
});

test('placeholders are replaced once, and those without a value stay', () => {
  // The inserted "{n}" isn't filled again, 0 counts as a value and null doesn't. "toString" is
  // inherited and not an own key, so its placeholder stays.
  expect(fmtShare('{name}: {n} of {more} {toString}', { name: '{n}', n: 0, more: null })).toBe(
    '{n}: 0 of {more} {toString}',
  );
});

const refusal = (code: string, retryAfter?: number) => new ApiError(401, 'No', { code }, retryAfter);

// Waits are rounded up to minutes: 90 seconds become 2, 3600 become 60, and an unknown wait
// becomes 1. The prefix of a code makes no difference. Status 0 means that no server answered, so
// it gets the text for network problems.
test.each([
  ['a wrong password', refusal('SHARE_PASSWORD_WRONG'), 'Wrong password. Try again.'],
  ['a missing password', refusal('APP_PASSWORD_REQUIRED'), 'Wrong password. Try again.'],
  ['a lock of 90 seconds', refusal('APP_PASSWORD_LOCKED', 90), 'Too many tries. Try again in 2 min.'],
  ['a lock of unknown length', refusal('X_PASSWORD_LOCKED'), 'Too many tries. Try again in 1 min.'],
  [
    'tries by too many people',
    refusal('SHARE_PASSWORD_BUSY', 3600),
    'Too many attempts. Try again in 60 min, or sign in.',
  ],
  ['a broken connection', new ApiError(0, 'Network error'), 'Network problem. Try again.'],
  ['a server error', new ApiError(500, 'No'), 'Service unavailable. Please try again.'],
  ['something else', null, 'Network problem. Try again.'],
])('the message for %s', (_, failure, expected) => {
  expect(unlockErrorText(shareViewerT('en'), failure)).toBe(expected);
});

// A missing visibility is labelled like a link, and a password is only mentioned for links.
test.each([
  [{ visibility: 'private', password_active: true }, 'Only me'],
  [{ visibility: 'users' }, 'Specific friends'],
  [{ visibility: 'link', password_active: true }, 'Anyone with the link · Password'],
  [{}, 'Anyone with the link'],
] as const)('%j is labelled "%s"', (access, expected) => {
  expect(shareAccessLabel(access, 'en')).toBe(expected);
});

test('a link is copied with its password, and with its title if it has one', () => {
  // "$&" has a special meaning in a replacement string, so this fails if titles are inserted as
  // one.
  expect(shareCopyText(' Plan $& ', 'https://x.example/1', 'k3m', 'en')).toBe(
    '“Plan $&”\nLink: https://x.example/1\nPassword: k3m',
  );
  expect(shareCopyText(' ', 'https://x.example/1', 'k3m', 'zh-HK')).toBe(
    '連結：https://x.example/1\n密碼：k3m',
  );
});

test('passwords contain no characters that look alike', () => {
  expect(generateSharePassword()).toHaveLength(6);
  // With 400 characters, a forbidden one in the alphabet would hardly be missed by chance.
  expect(generateSharePassword(400)).toMatch(/^[a-hjkmnp-z2-9]{400}$/);
});

// Spaces at the ends don't count. The four emoji are eight UTF-16 units but four characters.
test.each([
  ['  abcd ', true],
  ['abc', false],
  ['🍎🍐🍊🍋', true],
  ['x'.repeat(32), true],
  ['x'.repeat(33), false],
  [null, false],
])('%j may be a password: %s', (password, expected) => expect(validSharePassword(password)).toBe(expected));

test('the time of a shared copy contains the year only if it is not the current one', () => {
  const local = new Date(2020, 2, 4, 9, 5);
  // Builds a timestamp with a space for "T", six decimals and no zone. It must be read as UTC to
  // give 9:05 in local time.
  const server = local.toISOString().replace('T', ' ').replace('Z', '456');
  expect([formatShareTime(server, 'en'), formatShareTime(server, 'zh-CN')]).toEqual([
    'Mar 4, 2020, 9:05',
    '2020年3月4日 9:05',
  ]);
  // The same day in the current year loses its year.
  local.setFullYear(new Date().getFullYear());
  expect(formatShareTime(local.toISOString(), 'en')).toBe('Mar 4, 9:05');
  expect([formatShareTime('soon'), formatShareTime(null)]).toEqual(['', '']);
});
