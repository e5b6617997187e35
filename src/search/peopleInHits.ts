import type { Conversation } from '@/api/records/conversation';
import { personName } from '@/api/records/people';
import type { ThreadsPage } from '@/api/records/threads';
import { roomThread } from '@/rooms/messages/roomThread';

/** Hits name people as they call themselves. Which friend is ours, and the user names, only the list of chats knows. */
export function withPeopleToldApart(hit: Conversation, chats: ThreadsPage | undefined): Conversation {
  const { id, kind, title, sender } = hit;
  const isRoom = kind === 'room';
  const friend = isRoom
    ? (roomThread(chats, id)?.title ?? personName({ name: title }))
    : personName({ name: sender?.name });
  return {
    ...hit,
    title: isRoom ? friend : title,
    ...(sender?.role === 'friend' && { sender: { ...sender, name: friend } }),
  };
}
