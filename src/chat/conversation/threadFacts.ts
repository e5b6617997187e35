import type { ThreadItem } from '@/api/records/threads';
import { assistantChatTitle, visibleTemporaryChatTitle } from '@/chat/requests/chatTitles';
import { useChat } from '@/chat/state/ChatContext';
import { useTempChat } from '@/chat/state/conversationKind';
import { useThread } from '@/conversations/threads/useThread';
import { useTranslation } from '@/i18n/translation';
import { plainWords } from '@/render/plain-text/plainWords';
import { keptAtMainlandSite } from '@/settings/cross-site/siteRules';
import { useIncognito } from './incognitoChat';

/** What header and menus show of the chat. It may be missing from the list of chats, which is paged. */
export function useThreadFacts() {
  const chat = useChat();
  const { t } = useTranslation();
  const id = chat.conversationId.use();
  const listed = useThread(id);
  const record = chat.record.use();
  const tempTitle = chat.tempTitle.use();
  const isMainChat = chat.tempKind.use((isTempChat) => isTempChat === false);
  const isTemp = useTempChat(chat);
  const incognito = useIncognito(chat);

  const thread: ThreadItem = listed ?? {
    id,
    kind: record?.kind ?? 'chat',
    title: record?.title,
    pinned: record?.pinned,
    project_id: record?.project_id,
    share_role: record?.access?.role,
  };
  const isAssistantThread = !isTemp && (thread.kind === 'ai' || isMainChat);
  const assistantTitle = assistantChatTitle(thread.title, t('drawer.assistant'));
  const ownTitle = tempTitle || visibleTemporaryChatTitle(thread.title);
  const headerTitle = () => {
    if (incognito) return t('chat.incognito');
    if (isAssistantThread) return assistantTitle;
    return plainWords(ownTitle) || (isTemp ? t('messages.newTempChat') : '');
  };
  return {
    thread,
    incognito,
    isAssistantThread,
    keptAtMainland: keptAtMainlandSite(listed),
    // The header of a chat about an app shows the app's title, which renaming the chat doesn't change.
    name: isAssistantThread ? assistantTitle : visibleTemporaryChatTitle(listed?.title) || ownTitle,
    headerTitle: headerTitle(),
  };
}
