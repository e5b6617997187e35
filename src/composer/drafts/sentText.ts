import type { Store } from '@/lib/store';
import type { Draft } from './draft';

/** How long after sending the sent text may come back. */
const ECHO_MS = 2500;

/** Shorter texts can't be told from typing: after "No" was sent, "Now" is a new word, not an echo. */
const SHORTEST_ECHO = 5;

const lastSentTexts = new WeakMap<Store<Draft>, { text: string; at: number }>();

/** Call this before the sent text is removed from the draft. */
export const rememberSentText = (draft: Store<Draft>) =>
  void lastSentTexts.set(draft, { text: draft.get().text, at: Date.now() });

/**
 * Android doesn't clear a field in which somebody is already typing the next message, and some keyboards insert
 * the sent text again. Returns what was typed without that text.
 */
export function withoutSentText(draft: Store<Draft>, typed: string): string {
  const { text: sent = '', at = 0 } = lastSentTexts.get(draft) ?? {};
  const added = typed.slice(sent.length);
  const isEcho =
    sent.length >= SHORTEST_ECHO &&
    typed.startsWith(sent) &&
    Date.now() - at < ECHO_MS &&
    added !== '' &&
    added.startsWith(draft.get().text);
  if (isEcho) return added;
  lastSentTexts.delete(draft);
  return typed;
}
