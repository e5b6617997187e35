/*
 * Checks the card cache through its exported functions: shared loads, a change of account, and the
 * size limit. The cache is module state, so it is emptied before each test.
 */
import {
  forgetPlatformCards,
  getCachedPlatformCard,
  loadCachedPlatformCard,
  PLATFORM_CARD_CACHE_LIMIT,
  setCachedPlatformCard,
} from './platformCards';

const card = { kind: 'web' };

beforeEach(forgetPlatformCards);

test('parallel requests load a card once, and it is loaded again after a failure', async () => {
  const load = jest.fn().mockResolvedValueOnce(null).mockResolvedValueOnce(card);
  await expect(loadCachedPlatformCard('a', load)).rejects.toThrow('Invalid platform card');
  // The failed load is no longer registered as running, so the first call starts a new one and the
  // second gets the same promise.
  const both = [loadCachedPlatformCard('a', load), loadCachedPlatformCard('a', load)];
  expect(await Promise.all(both)).toEqual([card, card]);
  expect(await loadCachedPlatformCard('a', load)).toBe(card);
  expect(load).toHaveBeenCalledTimes(2);
});

test('a card of the last account does not reach the next one', async () => {
  const loading = loadCachedPlatformCard('a', async () => card);
  // The epoch was noted when the load was requested, so raising it now makes the load reject
  // instead of filling the cache.
  forgetPlatformCards();
  await expect(loading).rejects.toThrow('account changed');
  expect(getCachedPlatformCard('a')).toBeUndefined();
});

test('above the limit, the oldest card is removed', () => {
  // Writes 97 cards, "0" to "96", into room for 96, so just "0" has to go.
  for (let n = 0; n <= PLATFORM_CARD_CACHE_LIMIT; n += 1) setCachedPlatformCard(`${n}`, card);
  expect([getCachedPlatformCard('0'), getCachedPlatformCard('1')]).toEqual([undefined, card]);
});
