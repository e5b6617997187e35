import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/transcript/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { t } from '@/i18n/translation';
import { copiedAsync } from '@/platform/screen/haptics';
import { copyText } from '@/platform/system/clipboard';
import { messageToHtml } from '@/render/markdown/messageToHtml';
import { cleanMsgText, writtenIn } from './copyMessage';

export const useSelecting = ({ selectedRowIds }: OpenChat): boolean =>
  selectedRowIds.use((ids) => ids !== null);

export function exitSelecting(chat: OpenChat) {
  chat.selectedRowIds.set(null);
  chat.sharePreview.set(null);
}

export function toggleSelected({ selectedRowIds }: OpenChat, id: string) {
  const next = new Set(selectedRowIds.get());
  if (!next.delete(id)) next.add(id);
  selectedRowIds.set(next);
}

const formsOf = (row: ChatRow) => ({
  text: cleanMsgText(row),
  html: messageToHtml(writtenIn(row), row.role === 'user' ? 'user' : 'assistant'),
});

/** In the order of the transcript, whatever was picked first. */
export const orderedSelectedTexts = (rows: Rows, ids: ReadonlySet<string>) =>
  rows
    .filter(({ id, pending }) => ids.has(id) && !pending)
    .flatMap((row) => (cleanMsgText(row) ? [formsOf(row)] : []));

export async function copySelected(chat: OpenChat) {
  const texts = orderedSelectedTexts(chat.chatRows.get(), chat.selectedRowIds.get() ?? new Set());
  if (!texts.length) return;
  try {
    await copyText(texts.map(({ text }) => text).join('\n\n'), texts.map(({ html }) => html).join(''));
  } catch (error) {
    return chat.surroundings.toast.error(error);
  }
  void copiedAsync();
  chat.surroundings.toast.show(t('chat.copied'), 'success');
  exitSelecting(chat);
}
