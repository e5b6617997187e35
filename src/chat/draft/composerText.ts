import type { OpenChat } from '@/chat/openChat';
import { clamp } from '@/lib/clamp';
import { nextFrame } from '@/lib/nextFrame';
import { selectInput } from '@/platform/screen/inputSelection';
import { markUserActive } from '@/update/calm/holds';
import { changeDraft, lastSentTexts } from './draft';

/** How long after sending a keyboard may insert the sent text again. */
const ECHO_MS = 2500;

type Composer = Pick<OpenChat, 'draft' | 'composerCaret'>;

/** Shorter texts can't be told from typing: after "No" was sent, "Now" is a new word, not an echo. */
const SHORTEST_ECHO = 5;

/**
 * Some keyboards insert the sent text again before the next letter. Returns the text without that echo, or
 * null if there is none.
 */
function withoutEcho({ draft }: Composer, typed: string): string | null {
  const { text: sent = '', at = 0 } = lastSentTexts.get(draft) ?? {};
  if (!sent || !typed.startsWith(sent) || Date.now() - at >= ECHO_MS) return null;
  const added = typed.slice(sent.length);
  const draftText = draft.get().text;
  return added && sent.length >= SHORTEST_ECHO && added.startsWith(draftText) ? added : null;
}

export function applyTyped(chat: Composer, typed: string) {
  markUserActive();
  const lengthBefore = chat.draft.get().text.length;
  const textWithoutEcho = withoutEcho(chat, typed);
  if (textWithoutEcho === null) lastSentTexts.delete(chat.draft);
  const text = textWithoutEcho ?? typed;
  const caret = (chat.composerCaret.get() ?? lengthBefore) + text.length - lengthBefore;
  chat.composerCaret.set(clamp(caret, 0, text.length));
  changeDraft(chat, { text });
}

export function replaceText(chat: OpenChat, text: string) {
  changeDraft(chat, { text });
  chat.composerCaret.set(null);
}

export function selectInComposer(chat: OpenChat, start: number, end = start) {
  const { text } = chat.draft.get();
  chat.composerCaret.set(end);
  nextFrame(() => {
    if (chat.composerInput && chat.draft.get().text === text) selectInput(chat.composerInput, start, end);
  });
}

export const useHasContent = ({ draft }: OpenChat): boolean =>
  draft.use(({ text, files, pendingApp }) => text.trim() !== '' || files.length > 0 || pendingApp !== null);
