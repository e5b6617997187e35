/*
 * Handles the files of a conversation: upload, removal and download, a list of them with the apps
 * made there, and pages of the pictures and videos in its messages. An upload is only staged at
 * first; once a message contains its path, it can no longer be removed here. The lists aren't
 * stored but put together on each request from the library, the apps and the messages. Apart from
 * `/img`, the routes first find the conversation for the account that asks.
 */
import { extname } from 'node:path';
import { Hono } from 'hono';
import { mayUseAi } from '../account/phoneGate';
import { signedInForMedia } from '../account/signedIn';
import { appAddress } from '../apps/records';
import { conversationOf, openConversation, readableMessages } from '../chats/access';
import { type ApiEnv, isRecord, refuse } from '../core/http';
import type { Service } from '../core/service';
import { requireRoom } from '../usage/stored';
import { libraryRecord } from './library';
import { seedPath } from './seedPath';
import { sendFile, typeOfName } from './sendFile';
import { sendForm } from './sendForm';
import { uploadedFiles } from './uploads';

const LARGEST_BYTES = 200 * 1024 * 1024;

export function chatFileRoutes(service: Service) {
  const { state, files } = service;
  const routes = new Hono<ApiEnv>();
  // Kept in memory for the download route: the files whose next request with `fail=1` succeeds.
  const failedOnce = new Set<string>();

  routes.post('/sandbox/:id/files/upload', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireRoom(state, account);
    const upload = await uploadedFiles(c, 'files');
    mayUseAi(c);
    // All sizes are checked before the first file is stored, so one that is too large leaves
    // nothing of the upload behind. Exactly 200 MiB still passes.
    if (upload.files.some(({ size }) => size > LARGEST_BYTES)) return refuse(413, 'The file is too large');
    const stored = [];
    for (const file of upload.files) {
      // `||` and not `??`, so an empty form field also gives way to the file's own name.
      const name = upload.text('original_filename') || file.name;
      const path = await files.addChatFile(conversation.id, name, Buffer.from(await file.arrayBuffer()));
      stored.push({ path, original_filename: name, size: file.size });
    }
    return c.json({ files: stored });
  });

  routes.delete('/sandbox/:id/files/staged', (c) => {
    const { conversation } = conversationOf(state, c);
    const path = c.req.query('path') ?? '';
    const place = files.chatFile(conversation.id, path);
    // Searches for the path as a JSON string, since that is how it stands in the serialised
    // messages. Its quotes count: `"a.png"` is not found in `"data.png"`.
    if (JSON.stringify(conversation.messages).includes(JSON.stringify(path))) {
      return refuse(409, 'The file belongs to a message');
    }
    files.deleteFile(place);
    return c.json({ success: true });
  });

  routes.get('/sandbox/:id/files/download', (c) => {
    const account = signedInForMedia(state, c);
    const path = c.req.query('path') ?? '';
    const { id } = openConversation(state, account, c.req.param('id'));
    // With `fail=1` the first request fails, as in a bad network.
    const failing = c.req.query('fail') === '1' && `${id}/${path}`;
    // `delete` returns false for a file that isn't noted: it gets noted and the request fails. The
    // next request finds the note, removes it and goes through, so a third one would fail again.
    if (failing && !failedOnce.delete(failing)) {
      failedOnce.add(failing);
      return refuse(503, 'Failed once, as asked');
    }
    // Comes before the file is looked up, so an expired one is answered with 410 whether or not it
    // still exists.
    if (state.files.expired.some((one) => one.conversationId === id && one.path === path)) {
      return refuse(410, 'This file has expired');
    }
    return sendForm(c, files.chatFile(id, path), path);
  });

  routes.get('/files/conversation/:id', (c) => {
    const { account, conversation } = conversationOf(state, c);
    // The newest message with the name anywhere in its JSON, or else the first message. Undefined
    // when the conversation has none.
    const messageOf = (name: string) =>
      (
        conversation.messages.findLast((one) => JSON.stringify(one).includes(name)) ??
        conversation.messages[0]
      )?.id;
    // Hides the file storage of the same name for the rest of this handler.
    const files = state.files.library
      .filter((file) => file.accountId === account.id && file.sourceConversationId === conversation.id)
      .map((file) => {
        const { file_id, name, mime_type, size, version, created_at, modified } = libraryRecord(state, file);
        return {
          file_id,
          type: mime_type.startsWith('image/') ? 'image' : 'document',
          name,
          ext: extname(name).slice(1),
          mime: mime_type,
          size,
          version,
          origin: file.uploaded ? 'upload' : 'ai',
          message_id: messageOf(name),
          created_at,
          updated_at: modified,
        };
      });
    const apps = state.apps.apps
      .filter((app) => app.accountId === account.id && app.conversationId === conversation.id)
      .map(({ id, token, title, updatedAt }) => ({
        app_id: id,
        type: 'app',
        name: title,
        origin: 'ai',
        app_token: token,
        app_url: appAddress(service, { token }),
        message_id: messageOf(title),
        created_at: updatedAt,
        updated_at: updatedAt,
      }));
    // Newest first, with entries without a time at the end. Comparing as text gives the order in
    // time only while both kinds use one format of fixed width, as `serverTime` makes it.
    const items = [...files, ...apps].sort((one, other) =>
      (other.updated_at ?? '').localeCompare(one.updated_at ?? ''),
    );
    return c.json({ items });
  });

  routes.get('/conversations/:id/media', (c) => {
    const { account, conversation } = conversationOf(state, c);
    // A missing, zero or unreadable `limit` becomes 100, and 5000 becomes 1000.
    const limit = Math.min(1000, Number(c.req.query('limit')) || 100);
    // Without `before` the bound is infinite, so messages of any number pass. One without a
    // `db_id` gives NaN and drops out.
    const before = Number(c.req.query('before')) || Number.POSITIVE_INFINITY;
    // The index in `key` counts all blocks of a message, text included: a picture after one text
    // block in message 7 gets `7:1`.
    const items = readableMessages(conversation, account.id)
      .filter((message) => Number(message.db_id) < before && Array.isArray(message.content))
      .flatMap((message) =>
        [message.content].flat().flatMap((block, index) =>
          isRecord(block) &&
          (block.type === 'image' || block.type === 'video') &&
          typeof block.src === 'string'
            ? {
                key: `${message.db_id}:${index}`,
                db_id: message.db_id,
                message_id: message.id,
                role: message.is_user ? 'user' : 'assistant',
                timestamp: message.timestamp,
                type: block.type,
                src: block.src,
                name: String(block.name ?? ''),
                alt: String(block.alt ?? ''),
                mime: typeOfName(String(block.name ?? '')),
                size: typeof block.size === 'number' ? block.size : null,
                expired: state.files.expired.some(
                  (one) => one.conversationId === conversation.id && one.path === block.sandboxPath,
                ),
              }
            : [],
        ),
      );
    // The page is cut from the end: of 250 items with a limit of 100, the last 100 go out in
    // unchanged order and `hasMore` is true. With exactly 100 items it is false.
    return c.json({ items: items.slice(-limit), hasMore: items.length > limit });
  });

  /** Pictures of other sites come through this address. Here only the seeded ones exist. */
  routes.get('/img', (c) => {
    // The pattern covers the whole address and yields one of two names, so no other text from the
    // request reaches `seedPath`.
    const name = /^https:\/\/pictures\.example\.com\/(coast|garden)\.jpg$/.exec(
      c.req.query('url') ?? '',
    )?.[1];
    // Catches an address that didn't match, and narrows the type from any string to the two names.
    if (name !== 'coast' && name !== 'garden') return refuse(404, 'Picture not found');
    return sendFile(c, seedPath(`${name}.jpg`));
  });

  return routes;
}
