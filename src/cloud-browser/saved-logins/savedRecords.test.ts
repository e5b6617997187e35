import { ApiError } from '@/api/request/apiError';
import { t } from '@/i18n/translation';
import { autofillChanges, loginChanges, readAutofill, refusalText, refusedKinds } from './savedRecords';

const login = { id: '1', username: 'anna' };

test.each([
  ['nothing', 'anna ', '', null],
  ['an emptied name', ' ', '', null],
  ['a name', ' ben ', '', { username: 'ben' }],
  ['a password as it was typed', 'anna', ' a b ', { password: ' a b ' }],
])('a login is saved with %s', (_, username, password, expected) =>
  expect(loginChanges(login, username, password)).toEqual(expected),
);

const card = { id: '5', label: 'Work', text: '', isDefault: false, sites: 0 };
const texts = (entries: Record<string, string>) => new Map(Object.entries(entries));

test.each([
  ['nothing new', card, { texts: texts({ 'cc-number': ' ' }), label: 'Work ' }, null],
  ['an emptied name', card, { label: '' }, { values: {}, entry: { id: '5', label: '' } }],
  [
    'a new one, as the default',
    undefined,
    { texts: texts({ 'cc-number': ' 4242 ', email: 'a' }), makesDefault: true },
    { values: { 'cc-number': '4242' }, entry: { default: true } },
  ],
])('a card is saved with %s', (_, item, typed, expected) =>
  expect(
    autofillChanges('card', item, { texts: texts({}), label: undefined, makesDefault: false, ...typed }),
  ).toEqual(expected),
);

test('the one card of an older server is the default', () => {
  expect(
    readAutofill({ enabled: true, card: { id: '5', brand: 'Visa', last4: '4242' }, max: 0 }),
  ).toMatchObject({
    card: [{ id: '5', text: 'Visa •••• 4242', isDefault: true }],
    maxItems: 20,
  });
  expect(readAutofill({ card: { id: '5' } })).toBeNull();
});

const refused = (invalid: unknown, status = 422) =>
  refusedKinds(new ApiError(status, '', { detail: { invalid } }));

test.each([
  ['fields', refused(['cc-exp', 'cc-number']), 'Please check: Card number、Expiry'],
  ['one more than may be kept', refused(['limit']), 'You can keep up to 2; delete one first'],
  ['fields of another form', refused(['email']), 'Something went wrong. Please try again.'],
  ['an answer that says no fields', refused('cc-exp'), 'Something went wrong. Please try again.'],
  ['a server in trouble', refused(['cc-exp'], 500), 'Something went wrong. Please try again.'],
])('a refusal of %s is told', (_, kinds, text) =>
  expect(refusalText(t, kinds, { part: 'card', maxItems: 2, language: 'zh-CN' })).toBe(text),
);
