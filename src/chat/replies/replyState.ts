import type { OpenChat } from '@/chat/openChat';
import type { OldReply } from '@/conversations/reply/replyContent';
import { createStore } from '@/lib/store';

/** A sent message that is being edited in its place, and the reply that goes with the old one. */
export type EditTarget = {
  userId: string;
  replyId: string;
  text: string;
  /** What stands in the editor by now. Its row may scroll away. */
  typed?: string;
  /** Why the last try came to nothing. */
  error?: string;
};

/** A reply that is asked for once more. */
export const replyState = (leftEdit: EditTarget | null) => ({
  /** By the id of a live row: the id under which the server saved it. */
  savedMessageIds: new Map<string, string>(),

  regenerating: createStore(false),
  editTarget: createStore(leftEdit),
  /** The old reply still shows until there is something to see of the new one. */
  replacedReply: createStore<{ by: string; reply: OldReply } | null>(null),
});

/** The old reply stands in the row of the new one until there is something to see of that. */
export const showOldReply = ({ replacedReply }: OpenChat, by: string, reply: OldReply) =>
  replacedReply.set({ by, reply });
