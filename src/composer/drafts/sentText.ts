import type { Store } from '@/lib/store';
import type { Draft } from './draft';

/** How long after sending some keyboards insert the sent text again. */
const ECHO_MS = 2500;

/** Shorter texts can't be told from typing: after "No" was sent, "Now" is a new word, not an echo. */
const SHORTEST_ECHO = 5;

/** How long Android takes to clear the field after the sent message was drawn. Nobody types a new word so fast. */
const CLEARING_MS = 200;

type SentText = {
  readonly text: string;
  readonly at: number;
  drawnAt: number;
  /** What was typed behind the sent text while that stood in the field. */
  next: string;
};

const lastSentTexts = new WeakMap<Store<Draft>, SentText>();

/** Call this before the sent text is removed from the draft. */
export function rememberSentText(draft: Store<Draft>) {
  const { text } = draft.get();
  const sent: SentText = { text, at: Date.now(), drawnAt: Number.POSITIVE_INFINITY, next: '' };
  lastSentTexts.set(draft, sent);
  // Runs once the message has been drawn, which takes long on slow phones.
  setTimeout(() => {
    sent.drawnAt = Date.now();
  });
}

/** How many letters at the end of a text were deleted and typed. */
function changedLetters(before: string, after: string): number {
  // Android reports no text twice.
  if (before === after) return Number.POSITIVE_INFINITY;
  let same = 0;
  while (same < before.length && before[same] === after[same]) same++;
  // People type more often than they delete, so a deletion counts as much as a corrected letter.
  return before.length - same + Math.max(1, after.length - same);
}

/**
 * Android doesn't clear a field in which somebody is already typing the next message, and some keyboards insert
 * the sent text again. Returns what was typed without that text.
 */
export function withoutSentText(draft: Store<Draft>, typed: string): string {
  const sent = lastSentTexts.get(draft);
  if (sent?.text && typed.startsWith(sent.text) && draft.get().text === sent.next) {
    const next = typed.slice(sent.text.length);
    const now = Date.now();
    const mayBeLeft =
      sent.next !== '' ||
      now - sent.drawnAt < CLEARING_MS ||
      (sent.text.length >= SHORTEST_ECHO && now - sent.at < ECHO_MS);
    // After "ok", somebody may also type "ok see you" into the cleared field. The smaller change is the true one.
    if (mayBeLeft && changedLetters(sent.next, next) < changedLetters(sent.next, typed)) {
      sent.next = next;
      return next;
    }
  }
  lastSentTexts.delete(draft);
  return typed;
}
