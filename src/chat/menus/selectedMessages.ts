/*
 * Keeps the selection of messages in a chat and copies the selected ones. `selectedRowKeys` is the
 * shared state: null means that nothing is being selected, while an empty set still counts as
 * selecting. Keys come from `selectedRowKey`, so they must be compared with that function and not
 * with row ids.
 */
import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/state/rowChanges';
import { rowKey } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { t } from '@/i18n/translation';
import { toggled } from '@/lib/changedCopies';
import { copiedAsync } from '@/platform/screen/haptics';
import { copyText } from '@/platform/system/clipboard';
import { messageToHtml } from '@/render/plain-text/messageToHtml';
import { cleanMsgText, showCopyFailed, textOfMessage } from './copyMessage';

/** The key stays the same when a reply is saved, and is shared by all pieces of a split reply. */
export const selectedRowKey = ({ segmentOf, ...row }: ChatRow): string =>
  rowKey(segmentOf ? { ...row, id: segmentOf } : row);

export const useSelecting = ({ selectedRowKeys }: OpenChat): boolean =>
  selectedRowKeys.use((keys) => keys !== null);

/**
 * Also drops the share preview and the shared reply, which would otherwise outlive the selection
 * they belong to.
 */
export function exitSelecting(chat: OpenChat) {
  chat.selectedRowKeys.set(null);
  chat.sharePreview.set(null);
  chat.sharedReplyId.set(null);
}

export const toggleSelected = ({ selectedRowKeys }: OpenChat, key: string) =>
  selectedRowKeys.set(toggled(selectedRowKeys.get(), key));

const copyFormats = (row: ChatRow) => ({
  text: cleanMsgText(row),
  html: messageToHtml(textOfMessage(row), row.role === 'user' ? 'user' : 'assistant'),
});

/**
 * The order is that of the transcript, not the order of tapping. Pending rows and rows without
 * text, such as a message with just a picture, are left out.
 */
export const orderedSelectedTexts = (rows: Rows, keys: ReadonlySet<string>) =>
  rows
    .filter((row) => keys.has(selectedRowKey(row)) && !row.pending)
    .flatMap((row) => (cleanMsgText(row) ? [copyFormats(row)] : []));

export async function copySelected(chat: OpenChat) {
  const texts = orderedSelectedTexts(chat.chatRows.get(), chat.selectedRowKeys.get() ?? new Set());
  if (!texts.length) return;
  try {
    // Plain text needs a blank line between messages; the HTML pieces are joined directly.
    await copyText(texts.map(({ text }) => text).join('\n\n'), texts.map(({ html }) => html).join(''));
  } catch {
    // The selection is kept after a failure, so the user can try again.
    return showCopyFailed(chat);
  }
  void copiedAsync();
  chat.surroundings.toast.show(t('chat.copied'), 'success');
  exitSelecting(chat);
}
