import type { OpenChat } from '@/chat/openChat';
import type { OldReply } from '@/conversations/reply/replyContent';

/** The old reply stands in the row of the new one until there is something to see of that. */
export const showOldReply = ({ replacedReply }: OpenChat, by: string, reply: OldReply) =>
  replacedReply.set({ by, reply });
