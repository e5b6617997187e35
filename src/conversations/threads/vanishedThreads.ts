import { api } from '@/api/api';
import type { AccountFeed } from '@/conversations/feed/accountFeed';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { ignoreFailure } from '@/lib/faults';
import { cachedThreads } from './refreshThreads';
import type { ThreadsPage } from './threadRecords';

/**
 * The list of chats is the only sign that another device deleted a chat, or that its owner removed the user. If
 * the server refuses the chat, `noteChatReadFailure` reports that it is gone.
 */
export function checkVanishedThreads(feed: AccountFeed, { threads }: ThreadsPage) {
  const listed = new Set(threads.map(({ id }) => String(id)));
  for (const { id } of cachedThreads(feed)?.threads ?? []) {
    const conversationId = String(id);
    const isVanished = !listed.has(conversationId) && liveTranscript.has(conversationId);
    if (isVanished) api.getConversation(conversationId).catch(ignoreFailure);
  }
}
