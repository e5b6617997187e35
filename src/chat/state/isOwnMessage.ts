import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** Saved messages without an author were written by the chat's owner, who may be somebody else. */
export const isOwnMessage = ({ user, memberRole }: OpenChat, { author, persisted }: ChatRow): boolean =>
  author ? author.user_id === user.id : !(persisted && isGuestRole(memberRole.get()));

/** Who wrote the message; undefined if it was the user. */
export const otherWriter = (chat: OpenChat, row: ChatRow) =>
  isOwnMessage(chat, row) ? undefined : (row.author ?? chat.record.get()?.access?.owner ?? undefined);
