import type { OpenChat } from '@/chat/openChat';
import type { OldReply } from '@/conversations/reply/replyContent';
import { createStore } from '@/lib/store';

export type EditTarget = {
  userId: string;
  replyId: string;
  text: string;
  /** The current text of the editor, which may be unmounted while scrolling. */
  typed?: string;
  error?: string;
};

export const replyState = (unfinishedEdit: EditTarget | null) => ({
  /** The ids under which the server saved replies, by the ids of their live rows. */
  savedMessageIds: new Map<string, string>(),

  regenerating: createStore(false),
  editTarget: createStore(unfinishedEdit),
  replacedReply: createStore<{ by: string; reply: OldReply } | null>(null),
});

export const showOldReply = ({ replacedReply }: OpenChat, by: string, reply: OldReply) =>
  replacedReply.set({ by, reply });
