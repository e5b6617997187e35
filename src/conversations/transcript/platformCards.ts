import type { PlatformCard } from '@/api/endpoints/chat/replySources';
import { isRecord } from '@/lib/isRecord';
import { createRecentEntries } from './recentEntries';

// Platform cards show search results of another service in a reply, such as videos, products or places.

export const PLATFORM_CARD_CACHE_LIMIT = 96;

const cards = createRecentEntries<PlatformCard>(PLATFORM_CARD_CACHE_LIMIT);
const loads = new Map<string, Promise<PlatformCard>>();
/** Increased when the account changes, so that cards of the last account don't fill the new cache. */
let epoch = 0;

export const getCachedPlatformCard = (cardId: string) => cards.get(cardId);

export function setCachedPlatformCard(cardId: string, card: PlatformCard | null | undefined) {
  if (cardId && card) cards.set(cardId, card);
}

export function loadCachedPlatformCard(
  cardId: string,
  load: () => Promise<PlatformCard | null | undefined>,
): Promise<PlatformCard> {
  const cached = cards.get(cardId);
  if (cached) return Promise.resolve(cached);
  const running = loads.get(cardId);
  if (running) return running;

  const startedIn = epoch;
  const loading = Promise.resolve()
    .then(load)
    .then((card) => {
      if (epoch !== startedIn) throw new Error('Platform card account changed');
      if (!isRecord(card)) throw new Error('Invalid platform card');
      setCachedPlatformCard(cardId, card);
      return card;
    })
    .finally(() => {
      if (loads.get(cardId) === loading) loads.delete(cardId);
    });
  loads.set(cardId, loading);
  return loading;
}

export const trimPlatformCardsForMemory = () => cards.clear();

export function forgetPlatformCards() {
  cards.clear();
  loads.clear();
  epoch += 1;
}
