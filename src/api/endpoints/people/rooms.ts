/*
 * Calls for the rooms in which friends write to each other: opening one, loading and sending
 * messages, attachments, and hiding or reporting. Actions that end in the same state when repeated
 * go through `retryOnce`. Sending and forwarding rely on the caller's `clientMessageId` instead,
 * which has to stay the same when a message is sent again. Live events aren't handled here; these
 * are single requests.
 */
import { isOwnApiUrl, mediaUrl, withToken } from '@/api/addresses/mediaAddresses';
import type { ReportDraft } from '@/api/records/reports';
import { type RoomAttachment, roomAttachment, roomSnapshot } from '@/api/records/room';
import { path, withQuery } from '@/api/request/callPaths';
import { answerOf, type CallOptions, get, post } from '@/api/request/calls';
import { requireAiDataConsentForAction } from '@/api/request/gates/aiDataGate';
import { retryOnce } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { type LocalFile, uploadLocalFile } from '@/api/uploads/uploadLocalFile';
import { anything, flag, id, record, text } from '@/lib/readers';
import { confirmation } from './friends';
import { sendReport } from './sendReport';

/**
 * No field is required, so an answer without an `id` or with `accepted` missing still counts as
 * readable.
 */
const sentMessage = record({}, { accepted: flag, id, room_id: id });

type RoomPageOptions = CallOptions & {
  /** Marks the room as read. Use it only with the newest page. */
  markRead?: boolean;
  /** The `before_cursor` of the page that was loaded last. */
  before?: string | null;
  query?: string;
};
/** `clientMessageId` lets the server recognise a repeated request, so that the message isn't sent twice. */
type SendOptions = CallOptions & { clientMessageId?: string };

export const roomCalls = {
  // Here `room_id` is required: without it there would be no room to show, so such an answer is a
  // failure.
  openDM: (friendUserId: string, opts?: CallOptions) =>
    retryOnce(() => post('/rooms/dm', { friend_user_id: friendUserId }, record({ room_id: id }), opts)),
  // The three page options are taken out first, so `opts` holds just what the request itself
  // understands. `mark_read` is sent as false by default, so loading older pages or searching
  // doesn't mark anything as read unless asked.
  getRoomMessages: (roomId: string, { markRead = false, before, query, ...opts }: RoomPageOptions = {}) =>
    get(
      withQuery(path`/rooms/${roomId}/messages`, {
        mark_read: markRead,
        before: before || undefined,
        query: query || undefined,
      }),
      roomSnapshot,
      opts,
    ),
  // Use a new `clientMessageId` for each message and the same one for each attempt to send it. Two
  // messages with equal text are then still two messages.
  postRoomMessage: (
    roomId: string,
    content: string,
    attachments: readonly string[],
    { clientMessageId, ...opts }: SendOptions = {},
  ) =>
    post(
      path`/rooms/${roomId}/messages`,
      { content, attachments, client_message_id: clientMessageId },
      sentMessage,
      opts,
    ),
  // `roomId` is the room the message is in, `toRoomId` the one that receives it.
  forwardRoomMessage: (
    roomId: string,
    messageId: string,
    toRoomId: string,
    { clientMessageId, ...opts }: SendOptions = {},
  ) =>
    post(
      path`/rooms/${roomId}/messages/${messageId}/forward`,
      { to_room_id: toRoomId, client_message_id: clientMessageId },
      sentMessage,
      opts,
    ),
  // Uploads the file without sending a message; `postRoomMessage` takes strings for its
  // attachments, not files. Of the call options only `ownerId` and `signal` are passed on.
  uploadRoomAttachment: (
    roomId: string,
    file: LocalFile,
    { ownerId, signal }: CallOptions = {},
  ): Promise<RoomAttachment> =>
    answerOf(
      uploadLocalFile(path`/rooms/${roomId}/attachments`, file, { fieldName: 'file', ownerId, signal }),
      roomAttachment,
    ),
  /** Only for display: the address contains the access token. */
  roomAttachmentDownloadUrl(address: string | null | undefined): string {
    const displayUrl = mediaUrl(address);
    const token = session.getAccessToken();
    // The token is added to addresses of the app's own API alone; any other host would otherwise
    // receive it. Signed out, the plain address is returned.
    return token && isOwnApiUrl(displayUrl) ? withToken(displayUrl, token) : displayUrl;
  },
  async transcribeRoomVoice(roomId: string, messageId: string, lang?: string | null, opts?: CallOptions) {
    // Must come before the request: if consent isn't given and this rejects, nothing is sent.
    await requireAiDataConsentForAction();
    const address = path`/rooms/${roomId}/messages/${messageId}/transcribe`;
    return post(withQuery(address, { lang: lang || undefined }), undefined, record({}, { text }), opts);
  },

  /** Hides messages for this user only; the friend still sees them. */
  hideRoomMessages: (roomId: string, ids: readonly string[], opts?: CallOptions) =>
    retryOnce(() => post(path`/rooms/${roomId}/messages/hide`, { ids }, anything, opts)),
  // Not repeated through `retryOnce`, unlike `hideRoomMessages`: the request names no messages, so
  // a second one could also clear those that arrived in between.
  clearRoomHistory: (roomId: string, opts?: CallOptions) =>
    post(path`/rooms/${roomId}/clear`, undefined, confirmation, opts),
  hideRoomThread: (roomId: string) => post(path`/rooms/${roomId}/hide`, undefined, anything),
  // Sends the wanted state instead of switching it, so a repeat leaves the room as asked.
  setRoomPinned: (roomId: string, pinned: boolean, opts?: CallOptions) =>
    retryOnce(() => post(path`/rooms/${roomId}/pin`, { pinned }, confirmation, opts)),
  // Without a `messageId` the report is about the room as a whole.
  reportRoom: (roomId: string, report: ReportDraft, messageId?: string | null, opts?: CallOptions) =>
    sendReport(path`/rooms/${roomId}/report`, { message_id: messageId || undefined }, report, opts),
};
