/*
 * Makes a message pickable while messages are being selected. The picked keys live in the chat, so
 * the row only reads whether its own key is among them and toggles it.
 */
import type { ReactNode } from 'react';
import { cleanMsgText } from '@/chat/menus/copyMessage';
import { selectedRowKey, toggleSelected } from '@/chat/menus/selectedMessages';
import { problemText } from '@/chat/replies/replyProblems';
import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { type Translate, useTranslation } from '@/i18n/translation';
import { PickRow } from '@/ui/list/PickRow';

/**
 * Empty strings fall through to the next choice: a row without text but with a.jpg and b.pdf is
 * read out as "a.jpg, b.pdf", and one with neither by its problem.
 */
const accessibilityLabelOf = (row: ChatRow, t: Translate) =>
  cleanMsgText(row) || row.attachments?.map(({ name }) => name).join(', ') || problemText(row, t);

export function SelectionRow({ row, children }: { row: ChatRow; children: ReactNode }) {
  const chat = useChat();
  const { t } = useTranslation();
  const key = selectedRowKey(row);
  // The set of keys can be absent, which counts as not picked.
  const isPicked = chat.selectedRowKeys.use((keys) => keys?.has(key) === true);
  return (
    <PickRow
      label={accessibilityLabelOf(row, t)}
      isPicked={isPicked}
      onToggle={() => toggleSelected(chat, key)}
    >
      {children}
    </PickRow>
  );
}
