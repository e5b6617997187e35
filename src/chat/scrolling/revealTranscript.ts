import type { OpenChat } from '@/chat/openChat';
import { perChat } from '@/chat/state/perChat';

/** Messages appear when nothing has moved for SETTLED_MS, and at the latest after LATEST_MS. */
const SETTLED_MS = 110;
const LATEST_MS = 450;

type Timer = ReturnType<typeof setTimeout>;
const timersOf = perChat((): { settle?: Timer; cap?: Timer } => ({}));

export function cancelReveal(chat: OpenChat) {
  const timers = timersOf(chat);
  clearTimeout(timers.settle);
  clearTimeout(timers.cap);
  timers.cap = undefined;
}

export function revealTranscript(chat: OpenChat) {
  cancelReveal(chat);
  chat.revealed.set(true);
}

export function scheduleReveal(chat: OpenChat) {
  if (chat.revealed.get()) return;
  const timers = timersOf(chat);
  clearTimeout(timers.settle);
  // While the chat looks for a message, the list stays hidden until it has scrolled there.
  timers.settle = setTimeout(() => !chat.focusing.get() && revealTranscript(chat), SETTLED_MS);
  timers.cap ??= setTimeout(() => revealTranscript(chat), LATEST_MS);
}
