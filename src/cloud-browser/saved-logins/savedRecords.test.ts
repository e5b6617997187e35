/*
 * Covers the pure functions that turn form input into changes, server data into items and refusals
 * into messages.
 */
import { ApiError } from '@/api/request/apiError';
import { t } from '@/i18n/translation';
import { autofillChanges, loginChanges, readAutofill, refusalText, refusedKinds } from './savedRecords';

const login = { id: '1', username: 'anna' };

// The saved name is "anna", so "anna " is no change after trimming, and a blank name is ignored.
// Passwords keep their outer spaces.
test.each([
  ['no change', 'anna ', '', null],
  ['an empty name', ' ', '', null],
  ['a new name', ' ben ', '', { username: 'ben' }],
  ['a new password, with its spaces', 'anna', ' a b ', { password: ' a b ' }],
])('changes of a login with %s', (_, username, password, expected) =>
  expect(loginChanges(login, username, password)).toEqual(expected),
);

/**
 * Its label is "Work", so typing "Work " changes nothing, while an empty label is a change that
 * removes it.
 */
const card = { id: '5', label: 'Work', text: '', isDefault: false, sites: 0 };
const typedTexts = (entries: Record<string, string>) => new Map(Object.entries(entries));

// In the last case `email` is dropped, since it isn't a field of the card form, and " 4242 " is
// trimmed.
test.each([
  ['no change', card, { texts: typedTexts({ 'cc-number': ' ' }), label: 'Work ' }, null],
  ['an empty name', card, { label: '' }, { values: {}, entry: { id: '5', label: '' } }],
  [
    'a new card as the default',
    undefined,
    { texts: typedTexts({ 'cc-number': ' 4242 ', email: 'a' }), makesDefault: true },
    { values: { 'cc-number': '4242' }, entry: { default: true } },
  ],
])('changes of a card with %s', (_, item, typed, expected) =>
  expect(
    autofillChanges('card', item, { texts: typedTexts({}), label: undefined, makesDefault: false, ...typed }),
  ).toEqual(expected),
);

// A `max` of 0 falls back to 20. Data without `enabled` reads as null, even if it contains a card.
test('the single card of an older server is the default', () => {
  expect(
    readAutofill({ enabled: true, card: { id: '5', brand: 'Visa', last4: '4242' }, max: 0 }),
  ).toMatchObject({
    card: [{ id: '5', text: 'Visa •••• 4242', isDefault: true }],
    maxItems: 20,
  });
  expect(readAutofill({ card: { id: '5' } })).toBeNull();
});

/**
 * Builds the error as the API reports it, with the refused names under `detail.invalid`.
 */
const refusedBy = (invalid: unknown, status = 422) =>
  refusedKinds(new ApiError(status, '', { detail: { invalid } }));

// The server names the expiry first, but the message follows the order of the form. The language
// affects only the separator between the names, here "、".
test.each([
  ['fields', refusedBy(['cc-exp', 'cc-number']), 'Please check: Card number、Expiry'],
  ['too many cards', refusedBy(['limit']), 'You can keep up to 2; delete one first'],
  ['fields of another form', refusedBy(['email']), 'Something went wrong. Please try again.'],
  ['no fields', refusedBy('cc-exp'), 'Something went wrong. Please try again.'],
  ['nothing, as the server failed', refusedBy(['cc-exp'], 500), 'Something went wrong. Please try again.'],
])('message when the server refuses %s', (_, kinds, text) =>
  expect(refusalText(t, kinds, { part: 'card', maxItems: 2, language: 'zh-CN' })).toBe(text),
);
