import type { OpenChat } from '@/chat/openChat';
import type { OldReply } from '@/conversations/reply/replyContent';
import { createStore } from '@/lib/store';

export const replyState = () => ({
  /** The ids under which the server saved replies, by the ids of their live rows. */
  savedMessageIds: new Map<string, string>(),

  regenerating: createStore(false),
  replacedReply: createStore<{ by: string; reply: OldReply } | null>(null),
});

export const showOldReply = ({ replacedReply }: OpenChat, by: string, reply: OldReply) =>
  replacedReply.set({ by, reply });
