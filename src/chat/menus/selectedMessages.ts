import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/transcript/rowChanges';
import { t } from '@/i18n/translation';
import { copyText } from '@/platform/clipboard';
import { copiedAsync } from '@/platform/haptics';
import { cleanMsgText } from './copyMessage';

export function exitSelecting(chat: OpenChat) {
  chat.selectMode.set(false);
  chat.selectedRowIds.set(new Set());
  chat.sharePreview.set(null);
}

export function toggleSelected({ selectedRowIds }: OpenChat, id: string) {
  const next = new Set(selectedRowIds.get());
  if (!next.delete(id)) next.add(id);
  selectedRowIds.set(next);
}

/** In the order of the transcript, whatever was picked first. */
export const orderedSelectedTexts = (rows: Rows, ids: ReadonlySet<string>): string[] =>
  rows.flatMap(({ id, pending, text }) => {
    const said = ids.has(id) && !pending ? cleanMsgText(text) : '';
    return said ? [said] : [];
  });

export async function copySelected(chat: OpenChat) {
  const texts = orderedSelectedTexts(chat.chatRows.get(), chat.selectedRowIds.get());
  if (!texts.length) return;
  try {
    await copyText(texts.join('\n\n'));
  } catch (error) {
    return chat.surroundings.toast.error(error);
  }
  void copiedAsync();
  chat.surroundings.toast.show(t('chat.copied'), 'success');
  exitSelecting(chat);
}
