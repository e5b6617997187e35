import { secureStorage } from '@/platform/storage/secureStorage';
import { createLanguageChoice } from './languageChoice';
import type { UiLanguage } from './languages';
import { applyLanguage, getUiLanguage } from './translation';

const CHOICE = 'duriv.lang.pref';
const COPY = 'duriv.lang.account';

function accountOf(userId: string | null, preferences: object) {
  const account = {
    user: userId,
    shown: [] as UiLanguage[],
    written: [] as UiLanguage[],
    userId: () => account.user,
    hasAccessToken: () => account.user !== null,
    getPreferences: async () => {
      account.shown.push(getUiLanguage());
      return preferences;
    },
    updatePreferences: async ({ language }: { language: UiLanguage }) => account.written.push(language),
  };
  return account;
}

beforeEach(async () => {
  await secureStorage.removeItem(CHOICE);
  await secureStorage.removeItem(COPY);
  applyLanguage('es');
});

const copyOf = (owner: string, lang: string) => JSON.stringify({ owner, lang });

test.each([
  ['the account', null, copyOf('ann', 'ko'), { language: 'vi' }, ['ko'], 'vi', copyOf('ann', 'vi'), []],
  [
    'the account, without the stored language of another account',
    null,
    copyOf('bob', 'ko'),
    { language: 'vi' },
    ['es'],
    'vi',
    copyOf('ann', 'vi'),
    [],
  ],
  ['the device', null, copyOf('ann', 'ko'), { language: 'klingon' }, ['ko'], 'en', null, []],
  [
    'the choice on this device',
    'ja',
    null,
    { language: 'vi', language_chosen: true },
    ['ja'],
    'ja',
    null,
    [],
  ],
  [
    'a choice on this device, which the account gets',
    'ja',
    null,
    { language_chosen: false },
    ['ja'],
    'ja',
    null,
    ['ja'],
  ],
  [
    'the account, if the stored choice is invalid',
    'EN',
    '{',
    { language: 'id' },
    ['es'],
    'id',
    copyOf('ann', 'id'),
    [],
  ],
])(
  'the language after signing in comes from %s',
  async (_, choice, copy, preferences, shownFirst, shown, copyAfter, written) => {
    if (choice) await secureStorage.setItem(CHOICE, choice);
    if (copy) await secureStorage.setItem(COPY, copy);
    const account = accountOf('ann', preferences);

    await createLanguageChoice(account).decide('ann');

    expect(account.shown).toEqual(shownFirst);
    expect(getUiLanguage()).toBe(shown);
    expect(await secureStorage.getItem(COPY)).toBe(copyAfter);
    expect(account.written).toEqual(written);
  },
);

test('signed out, the last language stays until the device gets another one', async () => {
  const choice = createLanguageChoice(accountOf(null, {}));
  await choice.decide(null);
  expect(getUiLanguage()).toBe('es');
  await choice.decide(null, 'ja');
  expect(getUiLanguage()).toBe('ja');
});

test.each<
  [string, (account: ReturnType<typeof accountOf>, choice: ReturnType<typeof createLanguageChoice>) => void]
>([
  ['somebody chose by hand', (_, choice) => choice.choose('es')],
  ['another user signed in', (account) => (account.user = 'bob')],
  ['a newer decision began', (_, choice) => choice.stop()],
])('a late answer is dropped when %s', async (_, meanwhile) => {
  const account = accountOf('ann', {});
  const choice = createLanguageChoice({
    ...account,
    getPreferences: async () => {
      meanwhile(account, choice);
      return { language: 'vi' };
    },
  });
  await choice.decide('ann');

  expect(getUiLanguage()).toBe('es');
  expect(await secureStorage.getItem(COPY)).toBeNull();
});

test('quick choices are stored and sent in order, also after a failure', async () => {
  const account = accountOf('ann', {});
  const sent: string[] = [];
  let allSent = () => {};
  const done = new Promise<void>((resolve) => {
    allSent = resolve;
  });
  const choice = createLanguageChoice({
    ...account,
    updatePreferences: async ({ language }) => {
      sent.push(language);
      if (language === 'vi') allSent();
      else throw new Error('offline');
    },
  });

  choice.choose('ja');
  choice.choose('vi');
  expect(getUiLanguage()).toBe('vi');
  await done;

  expect(sent).toEqual(['ja', 'vi']);
  expect(await secureStorage.getItem(CHOICE)).toBe('vi');
});
