import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';
import { secureStorage } from '@/platform/storage/secureStorage';
import { isUiLanguage, type UiLanguage } from './languages';
import { applyLanguage, deviceDefault } from './translation';

const CHOICE_KEY = 'duriv.lang.pref';
const ACCOUNT_COPY_KEY = 'duriv.lang.account';

export type LanguageAccount = {
  userId(): string | null;
  hasAccessToken(): boolean;
  getPreferences(options: {
    ownerId: string;
  }): Promise<{ language?: string | null; language_chosen?: boolean | null }>;
  updatePreferences(body: { language: UiLanguage }, options: { ownerId: string }): Promise<unknown>;
};

async function readChoice(): Promise<UiLanguage | null> {
  const stored = await secureStorage.getItem(CHOICE_KEY).catch(() => null);
  return isUiLanguage(stored) ? stored : null;
}

async function readAccountCopy(userId: string): Promise<UiLanguage | null> {
  try {
    const copy: unknown = JSON.parse((await secureStorage.getItem(ACCOUNT_COPY_KEY)) ?? 'null');
    return isRecord(copy) && copy.owner === userId && isUiLanguage(copy.lang) ? copy.lang : null;
  } catch {
    return null;
  }
}

export const languageAtStart = async (userId: string | null): Promise<UiLanguage> =>
  (await readChoice()) ?? (userId === null ? null : await readAccountCopy(userId)) ?? deviceDefault();

const writeAccountCopy = (userId: string, language: UiLanguage | null) =>
  language
    ? secureStorage.setItem(ACCOUNT_COPY_KEY, JSON.stringify({ owner: userId, lang: language }))
    : secureStorage.removeItem(ACCOUNT_COPY_KEY);

/**
 * `decide` applies the user's choice on this device, else the account's language, else the device's. A later
 * `decide` cancels an earlier one, and `choose` cancels all.
 */
export function createLanguageChoice(account: LanguageAccount) {
  const onDevice = createQueue();
  const onAccount = createQueue();
  let newest = 0;
  let chosenByHand = false;
  let lastDevice = deviceDefault();

  async function decide(userId: string | null, device = deviceDefault()): Promise<void> {
    newest += 1;
    const run = newest;
    const holds = () => run === newest && !chosenByHand;
    const owned = () => holds() && account.userId() === userId;

    const choice = await readChoice();
    if (!holds()) return;
    if (choice) {
      applyLanguage(choice);
      if (userId !== null && owned() && account.hasAccessToken()) await saveToAccount(userId, choice, owned);
      return;
    }
    // When signed out, the last language stays until the device's own language changes.
    if (userId === null && device !== lastDevice) applyLanguage(device);
    lastDevice = device;
    if (userId === null) return;

    const copy = await readAccountCopy(userId);
    if (!owned()) return;
    if (copy) applyLanguage(copy);
    if (!account.hasAccessToken()) return;

    const preferences = await account.getPreferences({ ownerId: userId }).catch(() => null);
    if (!preferences || !owned()) return;
    const language = isUiLanguage(preferences.language) ? preferences.language : null;
    applyLanguage(language ?? device);
    await writeAccountCopy(userId, language).catch(() => {});
  }

  /** If the account has no chosen language, saves the one chosen on this device. */
  async function saveToAccount(ownerId: string, language: UiLanguage, owned: () => boolean) {
    try {
      const preferences = await account.getPreferences({ ownerId });
      if (preferences.language_chosen === false && owned())
        await account.updatePreferences({ language }, { ownerId });
    } catch {
      // The next start of the app tries again.
    }
  }

  return {
    decide,
    stop() {
      newest += 1;
    },
    choose(language: UiLanguage) {
      chosenByHand = true;
      applyLanguage(language);
      onDevice(() => secureStorage.setItem(CHOICE_KEY, language)).catch(() => {});
      const ownerId = account.userId();
      if (ownerId === null) return;
      onAccount(async () => {
        if (account.userId() === ownerId) await account.updatePreferences({ language }, { ownerId });
      }).catch(() => {});
    },
  };
}
