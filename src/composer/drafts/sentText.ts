import type { Store } from '@/lib/store';
import type { Draft } from './draft';

/** How long after sending some keyboards insert the sent text again. */
const ECHO_MS = 2500;

/** Shorter texts can't be told from typing: after "No" was sent, "Now" is a new word, not an echo. */
const SHORTEST_ECHO = 5;

/** How long Android takes to clear the field after the sent message was drawn. Nobody types a new word so fast. */
const CLEARING_MS = 200;

type SentText = { readonly text: string; readonly at: number; drawnAt: number };

const lastSentTexts = new WeakMap<Store<Draft>, SentText>();

/** Call this before the sent text is removed from the draft. */
export function rememberSentText(draft: Store<Draft>) {
  const sent: SentText = { text: draft.get().text, at: Date.now(), drawnAt: Number.POSITIVE_INFINITY };
  lastSentTexts.set(draft, sent);
  // Runs once the message has been drawn, which takes long on slow phones.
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
  const now = Date.now();
  if (sent?.text && typed.startsWith(sent.text) && now - sent.at < ECHO_MS) {
    const added = typed.slice(sent.text.length);
    const known = draft.get().text;
    // Once letters have followed, the sent text in front of them can only be what Android has left.
    const isLeft = known !== '' || now - sent.drawnAt < CLEARING_MS || sent.text.length >= SHORTEST_ECHO;
    if (isLeft && added !== '' && added.startsWith(known)) return added;
  }
  lastSentTexts.delete(draft);
  return typed;
}
