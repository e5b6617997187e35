/*
 * Serves rooms over HTTP: reading, sending, files, personal settings and the live stream. Handlers
 * first find the caller and then use open to get the room with the caller's own view of it. An
 * uploaded file waits in the state until a message claims it; deliver then checks the friendship,
 * stores the message through postMessage and recognises repeats. New messages reach everybody in
 * the room, while changes to a view are announced to its owner alone. The switches at the end fill
 * rooms with messages on demand.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { Hono } from 'hono';
import { mayUseAi } from '../account/phoneGate';
import { ANNA } from '../account/seededAccounts';
import { signedIn, signedInForMedia } from '../account/signedIn';
import type { Account } from '../account/state';
import { personRecord } from '../chats/people';
import { eventStream } from '../core/eventStream';
import { type ApiEnv, readBody, refuse, textOf, textsOf } from '../core/http';
import { searchForm } from '../core/searchForm';
import type { Service } from '../core/service';
import { MINUTE, serverTime } from '../core/time';
import { sendForm } from '../files/sendForm';
import { uploadedFiles } from '../files/uploads';
import { createCleo } from './cleo';
import { canSend, friendRoutes } from './friends';
import { messageRecord, postMessage } from './postMessage';
import { fileReport } from './reports';
import { roomMessageId } from './roomMessageId';
import { friendIn, visibleMessages } from './roomThreads';
import { type Room, type RoomAttachment, SEEDED_ROOMS } from './state';

const PAGE_SIZE = 30;
const TRANSCRIBING_MS = 1000;
const SHORTEST_SPEECH_S = 2;

/**
 * Everything else becomes 'file', including audio and an empty type.
 */
const kindOf = (mime: string) =>
  mime.startsWith('image/') ? 'image' : mime.startsWith('video/') ? 'video' : 'file';

export function roomRoutes(service: Service) {
  const { state, files, feed, roomStreams: streams } = service;
  const routes = new Hono<ApiEnv>();
  // Created once for all requests, because a fault armed by one message must still be there for
  // the next.
  const cleo = createCleo(service);

  // A room of other people gives the same 404 as one that doesn't exist. Callers take the result
  // apart without a check, which relies on refuse throwing.
  const open = (account: Account, id: string) => {
    const room = state.rooms.rooms.find((one) => one.id === id);
    const view = room?.views.find((one) => one.accountId === account.id);
    return room && view ? { room, view } : refuse(404, 'Room not found');
  };

  const visible = ({ room, view }: ReturnType<typeof open>) => visibleMessages(room, view);

  const requireFriendship = (room: Room, account: Account) => {
    if (!canSend(state, room, account.id)) refuse(403, 'ROOM_FRIENDSHIP_REQUIRED');
  };

  routes.route('/', friendRoutes(service));

  routes.get('/rooms/:id/messages', (c) => {
    const account = signedIn(c);
    const opened = open(account, c.req.param('id'));
    const { room, view } = opened;
    const query = searchForm(c.req.query('query')?.trim() ?? '');
    const before = c.req.query('before');
    // Both sides go through searchForm, so they are compared in the same form.
    const messages = visible(opened).filter((one) => !query || searchForm(one.content).includes(query));
    // The cursor is exclusive and is looked up in the filtered list, so later pages need the same
    // query. With 70 messages the first page covers indexes 40 to 69, the next 10 to 39 and the
    // last 0 to 9, where has_more turns false.
    const end = before ? messages.findIndex((one) => one.id === before) : messages.length;
    if (end < 0) return refuse(400, 'Unknown cursor');
    const start = Math.max(0, end - PAGE_SIZE);
    // A room without unread messages causes no event, so reloading it doesn't make the list of
    // chats refresh.
    if (c.req.query('mark_read') === 'true' && view.unread) {
      view.unread = 0;
      service.changed();
      feed.send([account.id], { type: 'threads_changed' });
    }
    const friend = personRecord(state, friendIn(room, account.id));
    // Search results run from newest to oldest, ordinary pages the other way. The cursor is the
    // oldest message of the page in both cases, or empty if the page is.
    return c.json({
      has_more: start > 0,
      before_cursor: messages[start]?.id ?? '',
      can_send: canSend(state, room, account.id),
      created_by: room.createdBy,
      title: friend.name,
      members: { me: { pinned: view.pinned }, others: [friend] },
      messages: (query ? messages.slice(start, end).reverse() : messages.slice(start, end)).map((one) => ({
        ...messageRecord(service, room, one),
        mine: one.senderId === account.id,
      })),
    });
  });

  /** Saves a message; a repeated one returns the existing message. */
  const deliver = (
    account: Account,
    room: Room,
    clientId: string,
    content: string,
    attachments: RoomAttachment[],
  ) => {
    requireFriendship(room, account);
    // The id depends only on the sender and the client's id, so a retry arrives at the same one.
    const id = roomMessageId(account.id, clientId || refuse(400, 'A client message id is missing'));
    const known = room.messages.find((one) => one.id === id);
    // The same id with other words is a different message under a used id; accepting it would
    // silently drop the new words.
    if (known && known.content !== content) return refuse(409, 'MESSAGE_ID_CONFLICT');
    if (!known) postMessage(service, room, { id, senderId: account.id, content, attachments });
    return { accepted: true, id, room_id: room.id };
  };

  routes.post('/rooms/:id/messages', async (c) => {
    const account = signedIn(c);
    const { room } = open(account, c.req.param('id'));
    const body = await readBody(c);
    const clientId = textOf(body.client_message_id);
    const content = textOf(body.content);
    const ids = textsOf(body.attachments);
    // Has to be known before the attachments are looked up. The first attempt took them off the
    // waiting list, so a retry would otherwise be refused for files that were sent properly.
    const isRepeat = room.messages.some((one) => one.id === roomMessageId(account.id, clientId));
    const attachments = isRepeat
      ? []
      : ids.map(
          (id) =>
            state.rooms.waitingAttachments.find(
              (one) => one.id === id && one.roomId === room.id && one.senderId === account.id,
            ) ?? refuse(400, 'INVALID_ROOM_ATTACHMENT'),
        );
    // Counts the ids given, not the attachments found, since a repeat has none of the latter.
    if (!content.trim() && !ids.length) return refuse(400, 'The message is empty');
    // Taken before the message is stored, so a refused one leaves no trace, and before hear, so a
    // command that arms a fault isn't hit by it.
    const fault = room.id === SEEDED_ROOMS.cleo ? cleo.takeFault() : null;
    if (fault && fault !== 'lose answer') return refuse(400, fault.refuseWith);
    const answer = deliver(account, room, clientId, content, attachments);
    // Not awaited, as the reply comes seconds later. A repeat is skipped, or a retry would be
    // answered twice.
    if (!isRepeat) {
      cleo
        .hear(room, account.id, content)
        .catch((error: unknown) => console.error('Cleo could not answer:', error));
    }
    state.rooms.waitingAttachments = state.rooms.waitingAttachments.filter((one) => !ids.includes(one.id));
    // Never resolves: the message is saved but the sender hears nothing, as if the connection had
    // failed. A retry with the same client id then gets the normal answer.
    if (fault === 'lose answer') await new Promise(() => {});
    return c.json(answer);
  });

  routes.post('/rooms/:id/messages/hide', async (c) => {
    const account = signedIn(c);
    const { room, view } = open(account, c.req.param('id'));
    const ids = textsOf((await readBody(c)).ids);
    // The set keeps an id from being stored twice when it is hidden again. The message itself
    // stays in the room for the other person.
    view.hiddenMessages = [...new Set([...view.hiddenMessages, ...ids])];
    streams.send(room, { type: 'messages_hidden', message_ids: ids }, account.id);
    feed.send([account.id], { type: 'threads_changed' });
    return c.json({ success: true });
  });

  routes.post('/rooms/:id/messages/:message/forward', async (c) => {
    const account = signedIn(c);
    // Only a message that the caller can still see can be forwarded, and the target must be a room
    // of theirs as well.
    const source = visible(open(account, c.req.param('id'))).find((one) => one.id === c.req.param('message'));
    if (!source) return refuse(404, 'Message not found');
    const body = await readBody(c);
    const { room } = open(account, textOf(body.to_room_id));
    // Each room has its own copies, so that a file's link gives no access to another room.
    const copies = source.attachments.map((one) => {
      const id = randomUUID();
      files.copyRoomFile(one.id, id);
      // The copy belongs to the person who forwards it, not to the original sender.
      return { ...one, id, senderId: account.id };
    });
    // The copies go straight into the message, without passing through the waiting list.
    return c.json(deliver(account, room, textOf(body.client_message_id), source.content, copies));
  });

  routes.post('/rooms/:id/messages/:message/transcribe', async (c) => {
    const account = mayUseAi(c);
    const message = visible(open(account, c.req.param('id'))).find(
      (one) => one.id === c.req.param('message'),
    );
    if (!message) return refuse(404, 'Message not found');
    await pause(TRANSCRIBING_MS);
    // Reads the length from the voice block's JSON. A dur of 1.5 gives an empty text and 4 gives
    // the sentence; without a dur the value is NaN, which isn't below the limit, so the sentence
    // is returned too.
    const seconds = Number(/"dur":([\d.]+)/.exec(message.content)?.[1]);
    return c.json({ text: seconds < SHORTEST_SPEECH_S ? '' : 'This is what the voice says.' });
  });

  routes.post('/rooms/:id/attachments', async (c) => {
    const account = signedIn(c);
    const { room } = open(account, c.req.param('id'));
    const upload = await uploadedFiles(c, 'file');
    requireFriendship(room, account);
    const file = upload.files[0] ?? refuse(400, 'A file is missing');
    const attachment: RoomAttachment = {
      id: randomUUID(),
      senderId: account.id,
      kind: kindOf(file.type),
      name: file.name,
      mime: file.type,
    };
    // Stored before the attachment is listed, so an id that can be found already has its bytes.
    await files.addRoomFile(attachment.id, Buffer.from(await file.arrayBuffer()));
    state.rooms.waitingAttachments.push({ ...attachment, roomId: room.id });
    const { id, kind, name, mime } = attachment;
    return c.json({ id, kind, name, mime, url: `/api/rooms/${room.id}/attachments/${id}` });
  });

  routes.get('/rooms/:id/attachments/:attachment', (c) => {
    const account = signedInForMedia(state, c);
    const { room } = open(account, c.req.param('id'));
    const id = c.req.param('attachment');
    // Waiting files are included so that an upload can be shown before it is sent, and because
    // Cleo's voice stays in that list for good.
    const attachment = [
      ...state.rooms.waitingAttachments.filter((one) => one.roomId === room.id),
      ...room.messages.flatMap((one) => one.attachments),
    ].find((one) => one.id === id);
    if (!attachment) return refuse(404, 'File not found');
    return sendForm(c, files.roomFile(attachment.id), attachment.name);
  });

  routes.post('/rooms/:id/pin', async (c) => {
    const account = signedIn(c);
    const { view } = open(account, c.req.param('id'));
    // Anything but a literal true unpins.
    view.pinned = (await readBody(c)).pinned === true;
    feed.send([account.id], { type: 'threads_changed' });
    return c.json({ success: true });
  });

  routes.post('/rooms/:id/hide', (c) => {
    const account = signedIn(c);
    const { view } = open(account, c.req.param('id'));
    // Lasts until the next message, when postMessage shows the room again.
    Object.assign(view, { hidden: true, unread: 0 });
    feed.send([account.id], { type: 'threads_changed' });
    return c.json({ success: true });
  });

  routes.post('/rooms/:id/clear', (c) => {
    const account = signedIn(c);
    const { room, view } = open(account, c.req.param('id'));
    // Uses the time of the last message, not the current one, so whatever is stamped later remains
    // visible. The other person's history is untouched.
    Object.assign(view, { clearedAt: room.messages.at(-1)?.at ?? '', unread: 0 });
    streams.send(room, { type: 'history_cleared' }, account.id);
    feed.send([account.id], { type: 'threads_changed' });
    return c.json({ success: true });
  });

  routes.post('/rooms/:id/report', async (c) => {
    const account = signedIn(c);
    const { room } = open(account, c.req.param('id'));
    const body = await readBody(c);
    // Without a message id, the report is about the whole room.
    fileReport(service, account, textOf(body.message_id) || room.id, body);
    return c.json({ success: true });
  });

  routes.get('/rooms/:id/stream', (c) => {
    const account = signedIn(c);
    const { room } = open(account, c.req.param('id'));
    return eventStream(c, (stream) => streams.add(stream, room.id, account.id), streams.remove);
  });

  return routes;
}

export function roomSwitches(service: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/room-message', async (c) => {
    const body = await readBody(c);
    const { rooms } = service.state.rooms;
    // Without a room in the body, the first one is used.
    const room = body.room ? rooms.find((one) => one.id === body.room) : rooms[0];
    // Picks somebody other than Anna, so that the message reaches her as unread.
    const sender = room?.views.find((one) => one.accountId !== ANNA)?.accountId;
    if (!room || !sender) return refuse(404, 'Room not found');
    const content = textOf(body.text) || 'Hello from the other side';
    const { id } = postMessage(service, room, {
      id: randomUUID(),
      senderId: sender,
      content,
      attachments: [],
    });
    return c.json({ id });
  });

  routes.post('/many-messages', async (c) => {
    const body = await readBody(c);
    const room = service.state.rooms.rooms.find((one) => one.id === body.room);
    if (!room) return refuse(404, 'Room not found');
    const count = Number(body.messages);
    // Replaces the history, with the two people writing in turn. The times lie a minute apart in
    // the past: with a count of 3 they are 3, 2 and 1 minutes ago, so they rise with the index and
    // later messages sort after them. No event is sent and unread counts don't change.
    room.messages = Array.from({ length: count }, (_, index) => ({
      id: `${room.id}-${index}`,
      senderId: room.views[index % 2]?.accountId ?? '',
      at: serverTime(Date.now() - (count - index) * MINUTE),
      content: `Message ${index + 1}`,
      attachments: [],
    }));
    return c.json({ success: true });
  });

  return routes;
}
