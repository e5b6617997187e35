/*
 * Serves the library: files with numbered versions, whose records are in the state and whose bytes
 * are in the file storage. A route finds the account, then a record that this account may use, and
 * answers with a description of it or passes a version's path to sendForm. Changes write to the
 * disk first and to the state second, so that a failed write leaves no record without its bytes.
 * Other modules create records through newLibraryFile, or addLibraryFile if they hold the bytes.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn, signedInForMedia } from '../account/signedIn';
import type { Account } from '../account/state';
import { openConversation } from '../chats/access';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import type { State } from '../features';
import { requireRoom } from '../usage/stored';
import { typeOfName } from './sendFile';
import { sendForm } from './sendForm';
import type { LibraryFile } from './state';
import { plainName } from './storage';
import { uploadedFiles } from './uploads';

/**
 * Revisions are kept oldest first, so the last one is current. A record without revisions is
 * answered like a missing file.
 */
const newestOf = (file: LibraryFile) => file.revisions.at(-1) ?? refuse(404, 'File not found');

/**
 * Describes a file for the app. The creation date is that of the first version and the modified
 * date that of the newest, so restoring an old version makes the file recent. The source title is
 * read from the chat while it exists, and from the copy in the record afterwards.
 */
export function libraryRecord(state: State, file: LibraryFile) {
  const newest = newestOf(file);
  const source = state.chats.conversations.find((one) => one.id === file.sourceConversationId);
  return {
    file_id: file.id,
    name: file.name,
    type: 'file',
    path: file.folder + file.name,
    mime_type: file.mime,
    size: newest.size,
    version: newest.version,
    created_at: file.revisions[0]?.createdAt,
    modified: newest.createdAt,
    source_conversation_id: file.sourceConversationId ?? '',
    source_title: source?.title ?? file.sourceTitle ?? '',
    workspace_path: file.workspacePath,
  };
}

/**
 * Another account's file gives the same 404 as an unknown id, so the answer doesn't tell whether
 * it exists.
 */
export function libraryFile(state: State, account: Account, id: string): LibraryFile {
  const file = state.files.library.find((one) => one.id === id && one.accountId === account.id);
  return file ?? refuse(404, 'File not found');
}

/**
 * Finds the entry for a job's card in the given chat. Without a chat, or for a file that no card
 * shows, the result is undefined.
 */
const cardIn = ({ shownIn }: LibraryFile, chat?: string) =>
  shownIn?.find(({ conversationId }) => conversationId === chat);

/** The user's own file, or one in a chat that the user can read. */
function visibleFile(state: State, account: Account, c: ApiContext): LibraryFile {
  const id = c.req.query('file_id') ?? '';
  const chat = c.req.query('conversation_id');
  const file = state.files.library.find((one) => one.id === id);
  // The chat counts only if the file comes from it or a card shows it there. Otherwise a reader
  // could name a chat of their own to open a stranger's file, so ownership decides.
  if (!chat || !file || (file.sourceConversationId !== chat && !cardIn(file, chat)))
    return libraryFile(state, account, id);
  // Called for its refusal: it throws if the account may not read the chat, and its result isn't
  // needed.
  openConversation(state, account, chat);
  return file;
}

/** Entries that lists must leave out: a folder, files of internal folders, and a file without an id. */
const NOT_FOR_LISTS = [
  { type: 'folder', name: 'Plans', path: '/Plans' },
  ...['/.note-assets', '/Chat notes', '/Today Update', '/.examples'].map((folder, place) => ({
    file_id: `f9000000-0000-4000-8000-00000000000${place}`,
    type: 'file',
    name: 'own.md',
    path: `${folder}/own.md`,
  })),
  { type: 'file', name: 'without-id.txt', path: '/without-id.txt', size: 12 },
];

type NewFile = Pick<LibraryFile, 'accountId' | 'name'> & Partial<LibraryFile>;

/**
 * Builds the record of a first version without storing anything: the caller writes the bytes as
 * version 1 and adds the record to the library. The given fields are spread last, so they replace
 * the defaults, such as the root folder.
 */
export const newLibraryFile = (given: NewFile, size: number): LibraryFile => ({
  id: randomUUID(),
  folder: '/',
  mime: typeOfName(given.name),
  sourceConversationId: null,
  revisions: [{ version: 1, createdAt: serverTime(), note: '', size }],
  ...given,
});

export async function addLibraryFile({ state, files }: Service, given: NewFile, bytes: Buffer) {
  const file = newLibraryFile(given, bytes.length);
  await files.addRevision(file, 1, bytes);
  state.files.library.push(file);
  return file;
}

export function libraryRoutes(service: Service) {
  const { state, files } = service;
  const routes = new Hono<ApiEnv>();

  routes.post('/knowledge-base/upload', async (c) => {
    const account = signedIn(c);
    // Room is checked before the body is read, so a full account is refused before its upload is
    // unpacked.
    requireRoom(state, account);
    const upload = await uploadedFiles(c, 'files');
    // Brings the folder into the form that records need, with a slash at both ends: "a//b/"
    // becomes "/a/b/". An empty path first gives "//", which the last step turns into "/".
    const folder = `/${upload.text('path').split('/').filter(Boolean).join('/')}/`.replace('//', '/');
    const stored = [];
    for (const one of upload.files) {
      const name = plainName(upload.text('original_filename') || one.name);
      const bytes = Buffer.from(await one.arrayBuffer());
      const file = await addLibraryFile(service, { accountId: account.id, name, folder }, bytes);
      stored.push(libraryRecord(state, file));
    }
    return c.json({ files: stored });
  });

  routes.get('/knowledge-base/all-files', (c) => {
    const account = signedIn(c);
    const own = state.files.library.filter((file) => file.accountId === account.id);
    const items = own.map((file) => libraryRecord(state, file));
    // Dates are compared as text, so serverTime must write them in a form whose text order is the
    // order of time. The newest file comes first.
    return c.json({
      items: [...items.sort((a, b) => b.modified.localeCompare(a.modified)), ...NOT_FOR_LISTS],
    });
  });

  routes.post('/knowledge-base/get-files-by-ids', async (c) => {
    const account = signedIn(c);
    const ids = textsOf((await readBody(c)).file_ids);
    // Ids that are unknown or belong to others are left out without an error. The result has the
    // order of the library, and an id given twice yields one file.
    const own = state.files.library.filter((file) => file.accountId === account.id && ids.includes(file.id));
    return c.json({ files: own.map((file) => libraryRecord(state, file)) });
  });

  const send = (c: ApiContext, file: LibraryFile) => {
    // A missing rev, 0 or a text that isn't a number means the newest version. A number that no
    // revision has gives 404.
    const wanted = Number(c.req.query('rev')) || newestOf(file).version;
    const { version } =
      file.revisions.find((one) => one.version === wanted) ?? refuse(404, 'Version not found');
    return sendForm(c, files.revisionPath(file, version), file.name);
  };
  // Both addresses do the same; the query decides the format. They accept the sign-in for media,
  // so the token can be part of the address.
  for (const way of ['download', 'preview'])
    routes.get(`/knowledge-base/${way}`, (c) => send(c, visibleFile(state, signedInForMedia(state, c), c)));

  routes.get('/knowledge-base/revisions', (c) => {
    const account = signedIn(c);
    const file = visibleFile(state, account, c);
    const shared = file.accountId !== account.id;
    const { version: latest } = newestOf(file);
    // Others open the file from a build card: the newest version gets that card's job id, so that it matches.
    const shownAs = shared ? cardIn(file, c.req.query('conversation_id'))?.jobId : undefined;
    const items = file.revisions.map(({ version, createdAt, note, jobId }) => ({
      version,
      created_at: createdAt,
      note,
      job_id: jobId ?? (version === latest ? shownAs : undefined),
    }));
    // The list was made by map, so reversing it puts the newest first here and leaves the record's
    // own order alone.
    return c.json({ items: items.reverse(), latest, shared });
  });

  routes.post('/knowledge-base/revisions/restore', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const file = libraryFile(state, account, textOf(body.file_id));
    // The comparison is strict: a version sent as the text "2" doesn't match the number 2.
    const old =
      file.revisions.find((one) => one.version === body.version) ?? refuse(404, 'Version not found');
    // Restoring adds a version and keeps the history: with three versions, restoring the first
    // makes version 4, noted as "Version 1 again". The size and the job id come along from the old
    // one.
    const version = newestOf(file).version + 1;
    files.copyRevision(file, old.version, version);
    file.revisions.push({ ...old, version, createdAt: serverTime(), note: `Version ${old.version} again` });
    return c.json({ success: true, version });
  });

  routes.delete('/knowledge-base/delete', (c) => {
    const account = signedIn(c);
    const id = c.req.query('file_id');
    const path = c.req.query('path');
    // An id takes precedence over a path, which is compared as folder and name together. With
    // neither, nothing matches and the answer is 404.
    const file = state.files.library.find(
      (one) => one.accountId === account.id && (id ? one.id === id : one.folder + one.name === path),
    );
    if (!file) return refuse(404, 'File not found');
    files.deleteLibraryFile(file);
    // The list is replaced, not changed in place, so code must read it from the state each time
    // and not hold on to it.
    state.files.library = state.files.library.filter((one) => one !== file);
    return c.json({ success: true });
  });

  routes.get('/files/locate/:id', (c) => {
    const file = libraryFile(state, signedIn(c), c.req.param('id'));
    const source = state.chats.conversations.find((one) => one.id === file.sourceConversationId);
    // The last message that mentions the file's name anywhere in its data is taken. If none does,
    // the answer names the chat alone.
    const message = source?.messages.findLast((one) => JSON.stringify(one).includes(file.name));
    return c.json(source ? { conversation_id: source.id, message_id: message?.id } : {});
  });

  return routes;
}
