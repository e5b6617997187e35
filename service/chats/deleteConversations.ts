/*
 * Removes conversations along with what hangs on them: replies, files, links from apps, and
 * shares. The audience is collected before the chats leave the state, and one event then covers
 * the whole batch.
 */
import type { Service } from '../core/service';
import { audienceOf } from './access';
import type { Conversation } from './state';

export function deleteConversations(
  { state, files, feed, replies }: Service,
  conversations: readonly Conversation[],
) {
  for (const conversation of conversations) {
    replies.drop(conversation.id);
    files.deleteChat(conversation.id);
    for (const app of state.apps.apps) if (app.conversationId === conversation.id) app.conversationId = null;
    // Library files outlive the chat, so they keep its title for the time when it can't be looked
    // up any more.
    for (const file of state.files.library)
      if (file.sourceConversationId === conversation.id) file.sourceTitle = conversation.title;
  }
  const ids = new Set(conversations.map(({ id }) => id));
  state.sharing.shares = state.sharing.shares.filter(
    (one) => one.kind !== 'chat' || !ids.has(one.conversationId),
  );
  const audience = conversations.flatMap(audienceOf);
  // Compares objects, not ids: callers must pass the very conversations held in the state.
  state.chats.conversations = state.chats.conversations.filter((one) => !conversations.includes(one));
  feed.send(audience, {
    type: 'threads_changed',
    projects: conversations.some(({ projectId }) => projectId !== null),
  });
}
