import { useEffect, useMemo } from 'react';
import { clearTextSelection, quotePassage } from '@/chat/draft/selectionQuote';
import { useSelecting } from '@/chat/menus/selectedMessages';
import type { OpenChat } from '@/chat/openChat';
import { setDetached } from '@/chat/scrolling/scrollPosition';
import { otherWriter } from '@/chat/state/isOwnMessage';
import { rowById } from '@/chat/state/rowChanges';
import { assistantName } from '@/i18n/productNames';
import { useTranslation } from '@/i18n/translation';
import { onDrawerReveal } from '@/navigation/drawer/drawerState';
import type { MessageTextSelectionMenu } from '@/render/selectable-text/textSelectionContext';

/** Adds a button to the menu of selected text that quotes the text in the next message. */
export function useSelectionAsk(chat: OpenChat): MessageTextSelectionMenu | null {
  const { t, i18n } = useTranslation();
  const selecting = useSelecting(chat);
  const clearToken = chat.selectionClearToken.use();
  useEffect(() => onDrawerReveal(() => clearTextSelection(chat)), [chat]);
  return useMemo(() => {
    if (selecting) return null;
    return {
      label: t('chat.askSelection'),
      clearToken,
      onInteract: () => setDetached(chat, true),
      onSelect(text, rowKey) {
        if (!rowKey || rowKey.length < 2) return;
        // Made by `selectionKey`, for instance "u12" for the user's message 12.
        const mid = rowKey.slice(1);
        const row = rowById(chat.chatRows.get(), mid);
        const writer = (row && otherWriter(chat, row)?.name) || t('common.me');
        const name = rowKey.startsWith('u') ? writer : assistantName(i18n.language);
        quotePassage(chat, { mid, name, text });
      },
    };
  }, [chat, selecting, clearToken, t, i18n.language]);
}
