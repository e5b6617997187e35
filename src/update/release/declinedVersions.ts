import { parseJson } from '@/lib/parseJson';
import { number, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

export const REMIND_AGAIN_MS = 24 * 60 * 60_000;

const SKIPPED = 'duriv.update.skipVersionCode';
const SNOOZED = 'duriv.update.snooze';

const readSnooze = record({ id: text, until: number });
const idOf = (code: number) => `android:${code}`;

const keep = (key: string, value: string) => {
  keyValueStorage.setItem(key, value).catch(() => {});
};

/** This build and older ones aren't offered again. */
export const skipVersion = (code: number) => keep(SKIPPED, String(code));

export const snoozeVersion = (code: number) =>
  keep(SNOOZED, JSON.stringify({ id: idOf(code), until: Date.now() + REMIND_AGAIN_MS }));

export async function isSkipped(code: number): Promise<boolean> {
  try {
    const [skipped, snoozed] = await Promise.all(
      [SKIPPED, SNOOZED].map((key) => keyValueStorage.getItem(key)),
    );
    if (skipped && Number(skipped) >= code) return true;
    const snooze = readSnooze(parseJson(snoozed ?? ''));
    return snooze?.id === idOf(code) && Date.now() < snooze.until;
  } catch {
    return false;
  }
}
