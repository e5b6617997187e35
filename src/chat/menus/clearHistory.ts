/*
 * Holds the wording for clearing a chat and carries the clearing out. The server goes first; once
 * it has agreed, the query cache, the live transcript, the spoken rows, the screen and the files
 * on the device are emptied in turn, and the history is read again. `clearingChat` is the lock
 * that keeps a second run out.
 */
import { api } from '@/api/api';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';
import { queryClient } from '@/cache/queryClient';
import { showAnswer } from '@/cache/showAnswer';
import { rereadHistory, showEmptyHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isChatUserSignedIn, stillShown } from '@/chat/state/chatIdentity';
import { setUsed } from '@/chat/state/conversationState';
import { isLive } from '@/chat/state/run';
import { changeSpoken } from '@/conversations/calls/spokenRows';
import { messagesKey } from '@/conversations/messages/messagesQuery';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { inlineCopy } from '@/i18n/inlineCopy';
import { getLanguage, t } from '@/i18n/translation';
import { notServedHere } from '@/settings/cross-site/siteRules';

export const CLEAR_COPY = inlineCopy({
  'zh-CN': {
    menu: '清空聊天记录',
    clearing: '正在清空…',
    title: '清空聊天记录？',
    note: '消息、文件和上下文都会清除，无法恢复。',
    confirm: '清空',
    failed: '清空失败，请稍后重试',
  },
  'zh-TW': {
    menu: '清空聊天記錄',
    clearing: '正在清空…',
    title: '清空聊天記錄？',
    note: '訊息、檔案和上下文都會清除，無法復原。',
    confirm: '清空',
    failed: '清空失敗，請稍後重試',
  },
  en: {
    menu: 'Clear chat history',
    clearing: 'Clearing…',
    title: 'Clear chat history?',
    note: 'Messages, files and context are erased for good.',
    confirm: 'Clear',
    failed: 'Failed to clear — please retry',
  },
});

/**
 * Does nothing while a reply runs or is being read, or while builds are running. Errors end in a
 * toast and aren't thrown, so callers can't tell a failure from the promise.
 */
export async function runClearContext(chat: OpenChat) {
  const isBusy = chat.clearingChat.get() || isLive(chat) || chat.run.get().reading;
  if (isBusy || chat.runningBuilds.get().size) return;
  const id = chat.conversationId.get();
  // Taken before the first wait, so that later steps can ask whether this chat is still the one on
  // screen.
  const isShown = stillShown(chat);
  chat.clearingChat.set(true);
  try {
    await api.clearAssistantContext(id);
    // The user may have signed out during the request. The caches are then left alone, but
    // `finally` still runs.
    if (!isChatUserSignedIn(chat)) return;
    await showAnswer(queryClient, messagesKey(id), []);
    liveTranscript.keepOnly((other) => other !== id);
    changeSpoken(id, () => []);
    if (isShown()) {
      showEmptyHistory(chat);
      // A new chat that is left unused is deleted. An emptied one stays.
      setUsed(chat, true);
    }
    // Also done when the screen was closed: erased messages must not come back from the device.
    await deleteCachedAiMessages(id);
    if (isShown()) await rereadHistory(chat);
    void queryClient.invalidateQueries({ queryKey: ['threads'] });
  } catch (error) {
    const text = notServedHere(error) ? t('settings.crossSiteNotHere') : CLEAR_COPY[getLanguage()].failed;
    if (isShown()) chat.surroundings.toast.show(text, 'error');
  } finally {
    if (isShown()) chat.clearingChat.set(false);
  }
}
