import type { Store } from '@/lib/store';
import type { Draft } from './draft';

/** How long after sending some keyboards insert the sent text again. */
const ECHO_MS = 2500;

/** Shorter texts can't be told from typing: after "No" was sent, "Now" is a new word, not an echo. */
const SHORTEST_ECHO = 5;

/** How long Android takes to change the field after the draft was drawn. Nobody types a new word so fast. */
const CLEARING_MS = 200;

type SentText = {
  readonly text: string;
  readonly at: number;
  /** What was typed behind the sent text while that stood in the field. */
  readonly next: string;
  drawnAt: number;
};

const lastSentTexts = new WeakMap<Store<Draft>, SentText>();

/** Call this before the sent text is removed from the draft. */
export function rememberSentText(draft: Store<Draft>) {
  remember(draft, { text: draft.get().text, at: Date.now(), next: '' });
}

function remember(draft: Store<Draft>, sentText: Omit<SentText, 'drawnAt'>) {
  const sent: SentText = { ...sentText, drawnAt: Number.POSITIVE_INFINITY };
  lastSentTexts.set(draft, sent);
  // Runs once the changed draft has been drawn, which takes long on slow phones.
  setTimeout(() => {
    sent.drawnAt = Date.now();
  });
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
    const isLeft =
      // What was typed before still stands between the sent text and the new letters.
      (sent.next !== '' && next.startsWith(sent.next)) ||
      now - sent.drawnAt < CLEARING_MS ||
      (sent.text.length >= SHORTEST_ECHO && now - sent.at < ECHO_MS);
    // The field was cleared, and the next message begins with the sent letters: Android reports no text twice, or
    // one letter was added to what had been typed.
    const isTypedAgain =
      next === sent.next || (typed.startsWith(sent.next) && typed.length === sent.next.length + 1);
    if (isLeft && !isTypedAgain) {
      remember(draft, { ...sent, next });
      return next;
    }
  }
  lastSentTexts.delete(draft);
  return typed;
}
