import type { OpenChat } from '@/chat/openChat';
import { memoize } from '@/lib/memoize';

/** So long after the last change of the rows' places, and at the latest after so long. */
const SETTLED_MS = 110;
const LATEST_MS = 450;

type Timer = ReturnType<typeof setTimeout>;
const timersOf = memoize((_: OpenChat): { settle?: Timer; cap?: Timer } => ({}));

export function endReveal(chat: OpenChat) {
  const timers = timersOf(chat);
  clearTimeout(timers.settle);
  clearTimeout(timers.cap);
  timers.cap = undefined;
}

export function revealTranscript(chat: OpenChat) {
  endReveal(chat);
  chat.revealed.set(true);
}

/** The rows fade in once they have found their places: a chat that opens doesn't visibly jump. */
export function scheduleReveal(chat: OpenChat) {
  if (chat.revealed.get()) return;
  const timers = timersOf(chat);
  clearTimeout(timers.settle);
  // Rows that are looked for come into view before.
  timers.settle = setTimeout(() => !chat.focusing.get() && revealTranscript(chat), SETTLED_MS);
  timers.cap ??= setTimeout(() => revealTranscript(chat), LATEST_MS);
}
