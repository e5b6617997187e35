import type { Conversation } from '@/api/records/conversation';
import { personName } from '@/api/records/people';
import type { ThreadsPage } from '@/api/records/threads';
import { roomThread } from '@/rooms/messages/roomThread';

export type FoundChat = Conversation & {
  /** With a friend, not with an assistant or the service itself. */
  readonly isWithFriend?: boolean;
};

/** Hits name people as they call themselves. Which friend is ours, and the user names, only the list of chats knows. */
export function withPeopleToldApart(hit: Conversation, chats: ThreadsPage | undefined): FoundChat {
  const { id, kind, title, sender } = hit;
  const isRoom = kind === 'room';
  const room = isRoom ? roomThread(chats, id) : undefined;
  const friend = isRoom ? (room?.title ?? personName({ name: title })) : personName({ name: sender?.name });
  return {
    ...hit,
    title: isRoom ? friend : title,
    isWithFriend: isRoom && !room?.official,
    ...(sender?.role === 'friend' && { sender: { ...sender, name: friend } }),
  };
}
