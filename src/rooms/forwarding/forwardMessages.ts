import { api } from '@/api/api';
import type { Friend } from '@/api/endpoints/people/friends';
import { friendIn, type ThreadItem } from '@/api/records/threads';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { isUuid } from '@/lib/isUuid';
import { friendsQuery } from '@/people/friendQueries';
import { friendRoomId } from '@/people/friendRoomId';
import { randomUuid } from '@/platform/system/random';
import { bodyOf } from '@/rooms/messages/messageBody';
import { isCard, type RoomMessage } from '@/rooms/messages/roomRecords';
import { isCurrent, isOwnerSignedIn, messageIn, type OpenRoom } from '@/rooms/open-room/openRoom';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { exitSelecting } from '@/rooms/selection/roomSelection';
import { friendsToPick } from '@/sharing/people/friendsToPick';

type ForwardItem = {
  readonly messageId: string;
  /** Stays the same when forwarding is tried again, so that the server delivers the message only once. */
  readonly clientId: string;
};

export type Recipient = Pick<Friend, 'user_id' | 'name' | 'username' | 'official' | 'avatar' | 'room_id'>;

export type ForwardJob = {
  readonly items: readonly ForwardItem[];
  readonly sentCount: number;
  readonly recipients: readonly Recipient[] | null;
  /** Can't be changed once chosen, because some messages may have been sent already. */
  readonly target: Recipient | null;
  readonly state: 'choosing' | 'loadFailed' | 'sending' | 'sendFailed';
};

export function canForward(message: RoomMessage): boolean {
  const { delivery, attachments } = message;
  if (delivery || isCard(message) || attachments?.length) return false;
  return bodyOf(message).body.kind !== 'voice';
}

export function openForward(room: OpenRoom, ids: readonly string[]) {
  if (!isCurrent(room) || !ids.length || room.forward.get()?.state === 'sending') return;
  const messages = ids.flatMap((id) => messageIn(room, id) ?? []).filter(canForward);
  if (messages.length < ids.length) {
    return room.surroundings.toast.show(t('roomChat.forwardSupported'), 'error');
  }
  const items = messages.map(({ id }) => ({ messageId: id, clientId: randomUuid() }));
  room.forward.set({ items, sentCount: 0, recipients: null, target: null, state: 'choosing' });
  void loadRecipients(room);
}

/** Returns a function that changes the current job, and returns false once the job has been closed or replaced. */
function jobUpdater(room: OpenRoom) {
  const items = room.forward.get()?.items;
  return (change: Partial<ForwardJob>): boolean => {
    const job = room.forward.get();
    if (!job || job.items !== items || !isOwnerSignedIn(room)) return false;
    room.forward.set({ ...job, ...change });
    return true;
  };
}

function recipientsOf(
  threads: readonly ThreadItem[],
  friends: readonly Friend[] | null | undefined,
): readonly Recipient[] {
  const friendsWithRoom = threads
    .filter(({ kind }) => kind === 'room')
    .map((thread) => ({ ...friendIn(thread), avatar: thread.avatar, room_id: String(thread.id) }));
  const listedIds = new Set(friendsWithRoom.flatMap(({ user_id, room_id }) => [user_id, room_id]));
  const others = friendsToPick(friends).filter(
    ({ user_id, room_id }) => !listedIds.has(user_id) && !(room_id && listedIds.has(room_id)),
  );
  return [...friendsWithRoom, ...others];
}

export async function loadRecipients(room: OpenRoom) {
  const updateJob = jobUpdater(room);
  if (!updateJob({ recipients: null, state: 'choosing' })) return;
  try {
    const [{ threads }, { friends }] = await Promise.all([
      queryClient.fetchQuery({ ...threadsQuery, staleTime: 0 }),
      queryClient.fetchQuery({ ...friendsQuery(room.user.id), staleTime: 0 }),
    ]);
    updateJob({ recipients: recipientsOf(threads, friends).filter(({ room_id }) => room_id !== room.id) });
  } catch {
    updateJob({ state: 'loadFailed' });
  }
}

export async function forwardTo(room: OpenRoom, recipient: Recipient) {
  const job = room.forward.get();
  if (!job || job.state === 'sending' || (job.target && job.target !== recipient)) return;
  const updateJob = jobUpdater(room);
  if (!updateJob({ target: recipient, state: 'sending' })) return;
  const target = await friendRoomId(recipient, room.user.id).catch(() => '');
  if (!target) return void updateJob({ state: 'sendFailed' });
  let { sentCount } = job;
  for (const { messageId, clientId } of job.items.slice(sentCount)) {
    const options = { clientMessageId: clientId, ownerId: room.user.id };
    const answer = await api.forwardRoomMessage(room.id, messageId, target, options).catch(() => null);
    const hasArrived = answer?.accepted && answer.room_id === target && isUuid(answer.id ?? '');
    if (!hasArrived) return void updateJob({ state: 'sendFailed' });
    sentCount += 1;
    if (!updateJob({ sentCount })) return;
  }
  room.forward.set(null);
  exitSelecting(room);
  room.surroundings.toast.info(copyNow(ROOM_COPY).forwardDone);
}

export function closeForward({ forward }: OpenRoom) {
  if (forward.get()?.state !== 'sending') forward.set(null);
}
