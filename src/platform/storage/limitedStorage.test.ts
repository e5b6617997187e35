/*
 * Checks withoutLimits on a fake device storage that refuses long values and unusual keys, and can
 * stop accepting changes at a chosen moment. The tests cover crashes while storing, keys that
 * could be mistaken for each other, and calls that overlap.
 */
import { withoutLimits } from './limitedStorage';

/** Takes 10 characters a value under plain keys, and stops for good after so many changes. */
function limitedStorage(changesUntilCrash = Number.POSITIVE_INFINITY) {
  const entries = new Map<string, string>();
  let changesLeft = changesUntilCrash;
  const change = async (key: string, apply: () => void) => {
    if (!/^[\w.-]+$/.test(key)) throw new Error(`Invalid key: ${key}`);
    if (changesLeft <= 0) throw new Error('crashed');
    // Only writes and removals count, so reads still work after the crash.
    changesLeft -= 1;
    apply();
  };
  return {
    entries,
    getItem: async (key: string) => entries.get(key) ?? null,
    setItem: (key: string, value: string) =>
      change(key, () => {
        if (value.length > 10) throw new Error('Too long');
        entries.set(key, value);
      }),
    removeItem: (key: string) => change(key, () => entries.delete(key)),
    crashAfter: (changes: number) => {
      changesLeft = changes;
    },
  };
}

/**
 * One below the fake's 10 characters. A text of 8 still fits as one entry, since "=" before it
 * makes 9; from 9 on, texts are split. The 31 characters of `long` become parts of 9, 9, 9 and 4.
 */
const LIMIT = 9;
const long = 'the first token of this account';
const longer = 'another token of the same account 😀😀😀😀😀, and much longer than that';

test.each([
  ['long to longer', long, longer],
  ['longer to long', longer, long],
  ['long to short', long, 'short'],
  ['short to long', 'short', long],
])('a crash while storing leaves the old text or the new one: %s', async (_, before, after) => {
  let finished = false;
  // Each round allows one change more, until storing succeeds. From short to long takes 4 parts
  // and the entry, so rounds 0 to 4 crash and round 5 finishes.
  for (let changes = 0; !finished; changes += 1) {
    const storage = limitedStorage();
    await withoutLimits(storage, LIMIT).setItem('key', before);
    storage.crashAfter(changes);
    finished = await withoutLimits(storage, LIMIT)
      .setItem('key', after)
      .then(
        () => true,
        () => false,
      );
    storage.crashAfter(Number.POSITIVE_INFINITY);

    // A new wrapper knows only what the entries tell it, as after a restart of the app.
    const restarted = withoutLimits(storage, LIMIT);
    expect([before, after]).toContain(await restarted.getItem('key'));
    await restarted.removeItem('key');
    // Parts that the crash left in either place must be gone too, not just those the entry points
    // to.
    expect([...storage.entries]).toEqual([]);
  }
});

test('keys with any characters stay apart, also from the parts of long texts', async () => {
  const storage = withoutLimits(limitedStorage(), LIMIT);
  // 'a:b' is stored under 'a_3a_b', so the key that really has this name must become
  // 'a_5f_3a_5f_b'. 'a_-a0' looks like the first part of 'a'.
  const keys = ['a:b', 'a_3a_b', 'a b', 'a', 'a_-a0', '用户'];
  for (const key of keys) await storage.setItem(key, `${long} ${key}`);
  for (const key of keys) expect(await storage.getItem(key)).toBe(`${long} ${key}`);
});

test('readers and writers of the same key take turns', async () => {
  const storage = withoutLimits(limitedStorage(), LIMIT);
  await storage.setItem('key', long);
  // The write is called first and has the first turn, so the read must wait and then find the new
  // text.
  const [, read] = await Promise.all([storage.setItem('key', longer), storage.getItem('key')]);
  expect(read).toBe(longer);
});
