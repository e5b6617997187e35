import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';
import { secureStorage } from '@/platform/storage/secureStorage';
import { isUiLanguage, type UiLanguage } from './languages';
import { applyLanguage, deviceDefault } from './translation';

const CHOICE_KEY = 'duriv.lang.pref';
/** The account's language, so that the next start needn't wait for the server. */
const ACCOUNT_COPY_KEY = 'duriv.lang.account';

/** What this module needs of the session and the server, which `i18n` can't import. */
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
  const deviceWrites = createQueue();
  const accountWrites = createQueue();
  let latestDecision = 0;
  let hasChosen = false;
  let lastDeviceLanguage = deviceDefault();

  async function decide(userId: string | null, deviceLanguage = deviceDefault()): Promise<void> {
    latestDecision += 1;
    const decision = latestDecision;
    const isLatest = () => decision === latestDecision && !hasChosen;
    const mayApply = () => isLatest() && account.userId() === userId;

    const choice = await readChoice();
    if (!isLatest()) return;
    if (choice) {
      applyLanguage(choice);
      if (userId !== null && mayApply() && account.hasAccessToken())
        await saveToAccount(userId, choice, mayApply);
      return;
    }
    // When signed out, the last language stays until the device's own language changes.
    if (userId === null && deviceLanguage !== lastDeviceLanguage) applyLanguage(deviceLanguage);
    lastDeviceLanguage = deviceLanguage;
    if (userId === null) return;

    const accountLanguage = await readAccountCopy(userId);
    if (!mayApply()) return;
    if (accountLanguage) applyLanguage(accountLanguage);
    if (!account.hasAccessToken()) return;

    const preferences = await account.getPreferences({ ownerId: userId }).catch(() => null);
    if (!preferences || !mayApply()) return;
    const language = isUiLanguage(preferences.language) ? preferences.language : null;
    applyLanguage(language ?? deviceLanguage);
    await writeAccountCopy(userId, language).catch(() => {});
  }

  /** If the account has no chosen language, saves the one chosen on this device. */
  async function saveToAccount(ownerId: string, language: UiLanguage, mayApply: () => boolean) {
    try {
      const preferences = await account.getPreferences({ ownerId });
      if (preferences.language_chosen === false && mayApply())
        await account.updatePreferences({ language }, { ownerId });
    } catch {
      // The next start of the app tries again.
    }
  }

  return {
    decide,
    stop() {
      latestDecision += 1;
    },
    choose(language: UiLanguage) {
      hasChosen = true;
      applyLanguage(language);
      deviceWrites(() => secureStorage.setItem(CHOICE_KEY, language)).catch(() => {});
      const ownerId = account.userId();
      if (ownerId === null) return;
      accountWrites(async () => {
        if (account.userId() === ownerId) await account.updatePreferences({ language }, { ownerId });
      }).catch(() => {});
    },
  };
}
