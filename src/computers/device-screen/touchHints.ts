import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const MOST_TIMES = 2;
const keyOf = (canHold: boolean) => `duriv.computerTouchHint.${canHold ? 'v4' : 'v3'}`;

/** Hints that had their turn since the app began. */
const taken = new Set<string>();

/** Whether to explain the touches now: twice for each kind of computer, and once while the app runs. */
export async function takeTouchHint(canHold: boolean): Promise<boolean> {
  const key = keyOf(canHold);
  if (taken.has(key)) return false;
  taken.add(key);
  try {
    const times = Number(await keyValueStorage.getItem(key)) || 0;
    if (times >= MOST_TIMES) return false;
    await keyValueStorage.setItem(key, String(times + 1));
    return true;
  } catch {
    return false;
  }
}
