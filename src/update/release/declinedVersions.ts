import { parseJson } from '@/lib/parseJson';
import { number, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

export const REMIND_AGAIN_MS = 24 * 60 * 60_000;

const SKIPPED_KEY = 'duriv.update.skipVersionCode';
const SNOOZED_KEY = 'duriv.update.snooze';

const readSnooze = record({ id: text, until: number });
const snoozeId = (buildCode: number) => `android:${buildCode}`;

const store = (key: string, value: string) => {
  keyValueStorage.setItem(key, value).catch(() => {});
};

/** This build and older ones aren't offered again. */
export const skipVersion = (buildCode: number) => store(SKIPPED_KEY, String(buildCode));

export const snoozeVersion = (buildCode: number) =>
  store(SNOOZED_KEY, JSON.stringify({ id: snoozeId(buildCode), until: Date.now() + REMIND_AGAIN_MS }));

/** Whether the user has declined this build, for good or until tomorrow. */
export async function isSkipped(buildCode: number): Promise<boolean> {
  try {
    const [skipped, snoozed] = await Promise.all(
      [SKIPPED_KEY, SNOOZED_KEY].map((key) => keyValueStorage.getItem(key)),
    );
    if (skipped && Number(skipped) >= buildCode) return true;
    const snooze = readSnooze(parseJson(snoozed ?? ''));
    return snooze?.id === snoozeId(buildCode) && Date.now() < snooze.until;
  } catch {
    return false;
  }
}
