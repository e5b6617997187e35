/*
 * Runs the keeping of page texts against a storage of the tests, emptied after each one, for long
 * texts and for pages that are slow to leave.
 */
import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';
import { forgetStored, hasStored, keepStored, readStored, waitForLeaving } from './storedByPages';

afterEach(() => resetKeyValueStorage());

test('photos that a page stores come back, though a phone reads no long text out of its storage', async () => {
  // 2.1 million letters, which grow to about 3.9 million as quotes are escaped twice: still within
  // MOST_KEPT.
  const photos = JSON.stringify(['"photo"'.repeat(300_000)]);
  await keepStored('album', { photos });
  await keepStored('album', { name: 'Summer' });
  expect(Math.max(...Object.values(storedTexts()).map(({ length }) => length))).toBeLessThan(600_000);
  expect(JSON.parse((await readStored('album')) ?? '')).toEqual({ photos, name: 'Summer' });
  await forgetStored();
  expect([await hasStored(), await readStored('album')]).toEqual([false, null]);
});

test('a page that takes long to go holds up no other one', async () => {
  // Never settles, so only a wait shared between names would hang here.
  waitForLeaving('album', new Promise(() => {}));
  expect(await readStored('calculator')).toBeNull();
});
