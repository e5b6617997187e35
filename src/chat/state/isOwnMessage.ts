import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** What was saved without a name is of the chat's owner, who may be somebody else. */
export const isOwnMessage = ({ user, memberRole }: OpenChat, { author, persisted }: ChatRow): boolean =>
  author ? author.user_id === user.id : !(persisted && isGuestRole(memberRole.get()));
