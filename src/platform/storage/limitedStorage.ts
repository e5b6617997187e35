import { createQueue } from '@/lib/queue';
import type { TextStorage } from './textStorage';

/** Two places for the parts of a long text: the new one is written beside the old one. */
type Place = 'a' | 'b';

/** The entry under the key itself: a short text, or where the parts of a long one are. */
type Entry = { kind: 'text'; text: string } | { kind: 'parts'; place: Place; count: number };

const entryText = (entry: Entry) =>
  entry.kind === 'text' ? `=${entry.text}` : `${entry.place}${entry.count}`;

function readEntry(stored: string | null): Entry | null {
  if (stored === null) return null;
  if (stored.startsWith('=')) return { kind: 'text', text: stored.slice(1) };
  const [, place, count] = /^([ab])(\d+)$/.exec(stored) ?? [];
  return place ? { kind: 'parts', place: place === 'a' ? 'a' : 'b', count: Number(count) } : null;
}

/** Every other character than letters, digits, "." and "-" becomes its code between underscores. */
const allowedKey = (key: string) =>
  key.replace(/[^A-Za-z0-9.-]/g, (character) => `_${character.charCodeAt(0).toString(16)}_`);

const partKey = (key: string, place: Place, index: number) => `${allowedKey(key)}_-${place}${index}`;

/** Never cuts a character that is written as two units. */
function partsOf(text: string, limit: number): string[] {
  const parts: string[] = [];
  for (let start = 0; start < text.length; ) {
    const end = Math.min(start + limit, text.length);
    const cutsPair = end < text.length && /[\uD800-\uDBFF]/.test(text.charAt(end - 1));
    parts.push(text.slice(start, cutsPair ? end - 1 : end));
    start = cutsPair ? end - 1 : end;
  }
  return parts;
}

/**
 * Stores texts of any length under any key in a storage that takes only short ones under plain keys.
 * Whenever the app dies, the old text or the new one is there. The parts of a place always begin at 0
 * without a gap, so that what an interrupted change left behind is found and removed by the next one.
 */
export function withoutLimits(storage: TextStorage, limit: number): TextStorage {
  /** One step at a time: a reader must not meet parts that a writer is replacing. */
  const inTurn = createQueue();

  const entryOf = async (key: string) => readEntry(await storage.getItem(allowedKey(key)));

  async function clearPlace(key: string, place: Place) {
    let count = 0;
    while ((await storage.getItem(partKey(key, place, count))) !== null) count += 1;
    while (count > 0) {
      count -= 1;
      await storage.removeItem(partKey(key, place, count));
    }
  }

  return {
    getItem: (key) =>
      inTurn(async () => {
        const entry = await entryOf(key);
        if (entry?.kind !== 'parts') return entry?.text ?? null;
        let text = '';
        for (let index = 0; index < entry.count; index += 1) {
          const part = await storage.getItem(partKey(key, entry.place, index));
          // The device drops what it can no longer decrypt: half a text is none.
          if (part === null) return null;
          text += part;
        }
        return text;
      }),

    setItem: (key, value) =>
      inTurn(async () => {
        const old = await entryOf(key);
        const oldPlace = old?.kind === 'parts' ? old.place : null;
        const place: Place = oldPlace === 'a' ? 'b' : 'a';
        await clearPlace(key, place);
        let entry: Entry = { kind: 'text', text: value };
        if (value.length >= limit) {
          const parts = partsOf(value, limit);
          for (const [index, part] of parts.entries())
            await storage.setItem(partKey(key, place, index), part);
          entry = { kind: 'parts', place, count: parts.length };
        }
        await storage.setItem(allowedKey(key), entryText(entry));
        await clearPlace(key, place === 'a' ? 'b' : 'a');
      }),

    removeItem: (key) =>
      inTurn(async () => {
        await storage.removeItem(allowedKey(key));
        await clearPlace(key, 'a');
        await clearPlace(key, 'b');
      }),
  };
}
