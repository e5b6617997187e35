import type { OpenChat } from '@/chat/openChat';
import type { OldReply } from '@/conversations/reply/replyContent';
import { createStore } from '@/lib/store';

export const replyState = () => ({
  /** The ids under which the server saved replies, by the ids of their live rows. */
  savedMessageIds: new Map<string, string>(),

  /** True while a question is being sent again for a new reply. */
  regenerating: createStore(false),
  /** The old reply, which stays visible until the new one has text. */
  replacedReply: createStore<{ newRowId: string; reply: OldReply } | null>(null),
});

export const showOldReply = ({ replacedReply }: OpenChat, newRowId: string, reply: OldReply) =>
  replacedReply.set({ newRowId, reply });
