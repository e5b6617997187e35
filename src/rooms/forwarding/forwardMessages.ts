import { api } from '@/api/api';
import type { ThreadItem } from '@/api/records/threads';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { isUuid } from '@/lib/isUuid';
import { randomUuid } from '@/platform/system/random';
import { bodyOf } from '@/rooms/messages/messageBody';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { isCurrent, isOwners, messageIn, type OpenRoom } from '@/rooms/open-room/openRoom';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { exitSelecting } from '@/rooms/selection/roomSelection';

/** Messages that go to another room, one after the other. */
export type ForwardJob = {
  /** Another try carries the same client id, and delivers the message once. */
  readonly items: readonly { readonly messageId: string; readonly clientId: string }[];
  /** So many have arrived. */
  readonly sent: number;
  /** Null while they are being read. */
  readonly rooms: readonly ThreadItem[] | null;
  /** Once chosen it stays: the first messages are there already. */
  readonly target: string | null;
  readonly state: 'choosing' | 'loadFailed' | 'sending' | 'sendFailed';
};

/** Text, places and shared apps. Everything else belongs to its room. */
export const canForward = (message: RoomMessage): boolean =>
  !(message.delivery || message.gift || message.membership || message.share || message.attachments?.length) &&
  bodyOf(message).body.kind !== 'voice';

/** Asks where the messages are to go. */
export function openForward(room: OpenRoom, ids: readonly string[]) {
  if (!isCurrent(room) || !ids.length || room.forward.get()?.state === 'sending') return;
  const isPossible = ids.every((id) => {
    const message = messageIn(room, id);
    return message && canForward(message);
  });
  if (!isPossible) return room.surroundings.toast.show(t('roomChat.forwardSupported'), 'error');
  const items = ids.map((messageId) => ({ messageId, clientId: randomUuid() }));
  room.forward.set({ items, sent: 0, rooms: null, target: null, state: 'choosing' });
  void loadForwardRooms(room);
}

/** Changes the job as long as it is the one that is open. */
function follow(room: OpenRoom) {
  const items = room.forward.get()?.items;
  return (change: Partial<ForwardJob>): boolean => {
    const job = room.forward.get();
    if (!job || job.items !== items || !isOwners(room)) return false;
    room.forward.set({ ...job, ...change });
    return true;
  };
}

export async function loadForwardRooms(room: OpenRoom) {
  const change = follow(room);
  if (!change({ rooms: null, state: 'choosing' })) return;
  try {
    const { threads } = await queryClient.fetchQuery({ ...threadsQuery, staleTime: 0 });
    change({ rooms: threads.filter(({ kind, id }) => kind === 'room' && String(id) !== room.id) });
  } catch {
    change({ state: 'loadFailed' });
  }
}

export async function forwardTo(room: OpenRoom, target: string) {
  const job = room.forward.get();
  if (!job || job.state === 'sending' || (job.target && job.target !== target)) return;
  const change = follow(room);
  if (!change({ target, state: 'sending' })) return;
  let { sent } = job;
  for (const { messageId, clientId } of job.items.slice(sent)) {
    const options = { clientMessageId: clientId, ownerId: room.user.id };
    const answer = await api.forwardRoomMessage(room.id, messageId, target, options).catch(() => null);
    const hasArrived = answer?.accepted && answer.room_id === target && isUuid(answer.id ?? '');
    if (!hasArrived) return void change({ state: 'sendFailed' });
    sent += 1;
    if (!change({ sent })) return;
  }
  room.forward.set(null);
  exitSelecting(room);
  room.surroundings.toast.info(copyNow(ROOM_COPY).forwardDone);
}

/** What is on its way goes on. */
export function closeForward({ forward }: OpenRoom) {
  if (forward.get()?.state !== 'sending') forward.set(null);
}
