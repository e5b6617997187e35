import type { OpenChat } from '@/chat/openChat';
import { withoutSentText } from '@/composer/drafts/sentText';
import { clamp } from '@/lib/clamp';
import { nextFrame } from '@/lib/nextFrame';
import { selectInput } from '@/platform/screen/inputSelection';
import { markUserActive } from '@/update/calm/holds';
import { changeDraft } from './draft';

type Composer = Pick<OpenChat, 'draft' | 'composerCaret'>;

export function applyTyped(chat: Composer, typed: string) {
  markUserActive();
  const lengthBefore = chat.draft.get().text.length;
  const text = withoutSentText(chat.draft, typed);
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
