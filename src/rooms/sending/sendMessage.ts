import { api } from '@/api/api';
import { isCutOff } from '@/api/connection/connectionStatus';
import { whenReconnected } from '@/api/connection/whenReconnected';
import { ApiError, isTemporaryFailure } from '@/api/request/apiError';
import { waitForRetry } from '@/cache/queryRetries';
import { keepRecording, recordingExists } from '@/cache/roomRecordings';
import { keepDraftFilesUntil } from '@/composer/drafts/composerDrafts';
import { rememberSentText } from '@/composer/drafts/sentText';
import { t } from '@/i18n/translation';
import { randomUuid } from '@/platform/system/random';
import { quotePrefix, splitReplyMsg } from '@/render/markup/replyQuote';
import {
  makeDelivery,
  type NewMessage,
  NOT_FRIENDS,
  roomDeliveryAccepted,
  roomDeliveryRejection,
  roomErrorCode,
  VOICE_UNAVAILABLE,
} from '@/rooms/messages/deliveries';
import { headerName } from '@/rooms/messages/roomNames';
import type { RoomDelivery, RoomMessage } from '@/rooms/messages/roomRecords';
import { parseVoiceMsg } from '@/rooms/messages/voiceAndLocation';
import {
  canSend,
  changeRoom,
  isOwnerSignedIn,
  isWritable,
  messageIn,
  type OpenRoom,
} from '@/rooms/open-room/openRoom';
import { changeRoomDraft, newDraft } from '@/rooms/open-room/roomDraft';
import { load } from '@/rooms/open-room/roomHistory';
import { followBottom } from '@/rooms/open-room/roomScroll';
import { hasNewerScreen, storeRoomNow } from '@/rooms/open-room/storeRoom';
import type { VoiceTakeAudio } from '@/voice/capture/voiceCapture';
import { stagedAttachments } from './stagedFiles';
import { uploadVoiceTake } from './voiceTakes';

/** In code points, including the quote. */
const MAX_MESSAGE_LENGTH = 8000;

/**
 * Doesn't count as a change in `room.changeCount`: loading keeps the user's own messages, so a running load stays
 * valid.
 */
function changeUnsentMessages(
  room: OpenRoom,
  change: (messages: readonly RoomMessage[]) => readonly RoomMessage[],
) {
  const snapshot = room.snapshot.get();
  room.snapshot.set({ ...snapshot, messages: change(snapshot.messages) });
}

function changeDelivery(room: OpenRoom, id: string, changes: Partial<RoomDelivery>, content?: string) {
  changeUnsentMessages(room, (messages) =>
    messages.map((message) =>
      message.id === id && message.delivery
        ? {
            ...message,
            ...(content !== undefined && { content }),
            delivery: { ...message.delivery, ...changes },
          }
        : message,
    ),
  );
}

const hasArrived = (room: OpenRoom, id: string) => {
  const message = messageIn(room, id);
  return message !== undefined && !message.delivery;
};

/** Uploads the recording of a voice message first, because the message's text refers to it. */
async function contentToSend(room: OpenRoom, { id, content, delivery }: RoomMessage): Promise<string> {
  const text = content ?? '';
  if (!delivery?.voice || parseVoiceMsg(splitReplyMsg(text).body)) return text;
  if (!(await recordingExists(delivery.voice)))
    throw new ApiError(0, 'No recording', { detail: VOICE_UNAVAILABLE });
  const owner = { id: room.id, ownerId: room.user.id };
  const contentWithVoice = await uploadVoiceTake(owner, delivery.clientId, delivery.voice, text);
  changeDelivery(room, id, {}, contentWithVoice);
  return contentWithVoice;
}

async function post(room: OpenRoom, message: RoomMessage, clientMessageId: string) {
  const content = await contentToSend(room, message);
  if (!canSend(room)) throw new Error('Room is read only');
  const attachments = (message.attachments ?? []).map(({ id }) => id);
  // If the response is lost, the message may still arrive through the live stream. The request is then
  // aborted.
  const arrived = new AbortController();
  const unsubscribe = room.snapshot.subscribe(() => hasArrived(room, message.id) && arrived.abort());
  const options = { clientMessageId, ownerId: room.user.id, signal: arrived.signal };
  const answer = await api.postRoomMessage(room.id, content, attachments, options).finally(unsubscribe);
  if (!roomDeliveryAccepted(answer, message.id, room.id)) throw new Error('Delivery not confirmed');
}

function showFailureElsewhere(room: OpenRoom, errorCode: string | null) {
  if (!isOwnerSignedIn(room) || room.isFocused.get()) return;
  const reason = t(roomDeliveryRejection(errorCode) ?? 'roomChat.unconfirmed');
  room.surroundings.toast.errorAsWritten(`${headerName(room)}: ${reason}`);
}

/** Also true after the user has left the room. */
const mayDeliver = (room: OpenRoom) => isOwnerSignedIn(room) && canSend(room);

/** `sending` also covers messages behind the one that is being sent. */
const isWaiting = ({ delivery }: RoomMessage) =>
  delivery?.status === 'waiting' || delivery?.status === 'sending';

/** Offline, all unsent messages wait. They are sent in order once the connection is back. */
function waitForConnection(room: OpenRoom) {
  for (const { id } of room.snapshot.get().messages.filter(isWaiting))
    changeDelivery(room, id, { status: 'waiting', errorCode: null });
  if (!hasNewerScreen(room)) whenReconnected(`room:${room.id}`, () => sendWaiting(room));
}

export async function deliver(room: OpenRoom, message: RoomMessage): Promise<boolean> {
  const { id, delivery } = message;
  const isOfThisRoom = delivery?.ownerId === room.user.id && delivery.roomId === room.id;
  if (!isOfThisRoom || roomDeliveryRejection(delivery.errorCode) || !mayDeliver(room)) return false;
  if (room.delivering.get()) return false;
  followBottom(room);
  if (isCutOff()) {
    changeDelivery(room, id, { status: 'waiting', errorCode: null });
    waitForConnection(room);
    return false;
  }
  room.delivering.set(true);
  if (delivery.status !== 'sending') changeDelivery(room, id, { status: 'sending', errorCode: null });
  let isSent = true;
  let isConnectionBad = false;
  try {
    await post(room, message, delivery.clientId);
    changeDelivery(room, id, { status: 'accepted' });
  } catch (error) {
    isSent = hasArrived(room, id);
    isConnectionBad = !isSent && isTemporaryFailure(error);
    const errorCode = roomErrorCode(error);
    if (isOwnerSignedIn(room) && errorCode === NOT_FRIENDS) changeRoom(room, { can_send: false });
    if (isOwnerSignedIn(room)) changeDelivery(room, id, { status: 'failed', errorCode });
    if (!isSent) showFailureElsewhere(room, errorCode);
  }
  room.delivering.set(false);
  if (isSent) void load(room);
  // After a bad connection, the next message would probably fail, too: it waits as after a second failure.
  if (isConnectionBad) void waitForRetry(2).then(() => sendWaiting(room));
  else sendWaiting(room);
  return isSent;
}

export function sendWaiting(room: OpenRoom) {
  const next = room.snapshot.get().messages.find(isWaiting);
  if (!next || room.delivering.get()) return;
  // Another screen of this room has newer data, and may have deleted the message. That screen sends it.
  if (next.delivery?.status === 'waiting' && hasNewerScreen(room)) return;
  if (mayDeliver(room)) void deliver(room, next);
  else changeDelivery(room, next.id, { status: 'failed' });
}

function addUnsentMessage(
  room: OpenRoom,
  parts: Pick<NewMessage, 'clientId' | 'content' | 'attachments' | 'voice'>,
): RoomMessage {
  const { user, id: roomId, snapshot } = room;
  const status = isCutOff() ? 'waiting' : 'sending';
  const message = makeDelivery({ user, roomId, status, after: snapshot.get().messages, ...parts });
  changeUnsentMessages(room, (messages) => [...messages, message]);
  return message;
}

export async function send(room: OpenRoom): Promise<boolean> {
  const draft = room.draft.get();
  const text = draft.text.trim();
  const attachments = stagedAttachments(room);
  if (!isWritable(room) || room.delivering.get() || !attachments || !(text || attachments.length))
    return false;
  const content = quotePrefix(draft.replyTo) + text;
  if ([...content].length > MAX_MESSAGE_LENGTH) {
    room.surroundings.toast.show(t('roomChat.messageTooLong'), 'error');
    return false;
  }
  const message = addUnsentMessage(room, { clientId: draft.id, content, attachments });
  // The draft's files must stay until the device has stored the message.
  keepDraftFilesUntil(storeRoomNow(room));
  rememberSentText(room.draft);
  room.draft.set(newDraft());
  room.uploads.set(new Map());
  // Messages that were already waiting go first.
  return deliver(room, room.snapshot.get().messages.find(isWaiting) ?? message);
}

/**
 * Sends a recording after messages that are already waiting. A recording that can't be sent stays in the room
 * as failed.
 */
export async function sendVoiceTake(room: OpenRoom, take: VoiceTakeAudio): Promise<void> {
  if (!take.uri || !isOwnerSignedIn(room)) return;
  const clientId = randomUuid();
  const { replyTo } = room.draft.get();
  if (replyTo) changeRoomDraft(room, { replyTo: null });
  const voice = await keepRecording(clientId, take.uri, take);
  addUnsentMessage(room, { clientId, content: quotePrefix(replyTo), voice });
  // Unlike a text, a recording isn't part of a draft, so it is stored before anything else happens.
  await storeRoomNow(room);
  sendWaiting(room);
}
