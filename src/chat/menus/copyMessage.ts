import type { OpenChat } from '@/chat/openChat';
import { copyText } from '@/platform/clipboard';
import { copiedAsync } from '@/platform/haptics';
import { messageToPlainText } from '@/render/markdown/messageToPlainText';

const COPIED_MS = 2000;
const STEP_MARK = /\n?\[TOOL_MARKER:[^[\]]*\]\n?/g;

/** A message as people read it. */
export const cleanMsgText = (text: string | null | undefined): string =>
  messageToPlainText((text ?? '').replace(STEP_MARK, '\n')).trim();

let timer: ReturnType<typeof setTimeout> | undefined;

/** Copies a message, and says so at its button for a moment. */
export async function copyMessage({ copiedRowId }: OpenChat, rowId: string, text: string) {
  try {
    await copyText(cleanMsgText(text));
  } catch {
    // Nothing was copied: the button says nothing else.
    return;
  }
  void copiedAsync();
  clearTimeout(timer);
  copiedRowId.set(rowId);
  timer = setTimeout(() => copiedRowId.set(null), COPIED_MS);
}
