/*
 * Works out how many bytes an account takes up and which of its things have gone unused for long
 * enough to be freed. storageRecord collects rows from several parts of the state, adds the apps
 * and sums everything; filling the storage and checking for room both start from that record.
 * Nothing is cached, so each call measures the state anew. For freeing space, untouched picks the
 * candidates, and its result is the input both for the totals and for the removal.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from '../account/state';
import { deleteConversations } from '../chats/deleteConversations';
import { refuse } from '../core/http';
import type { Service } from '../core/service';
import { DAY, serverTime } from '../core/time';
import type { State } from '../features';
import type { Freed } from './state';

/** An app's assumed size, since its pages aren't files here. */
const APP_BYTES = 1_400_000;

/**
 * Counts UTF-8 bytes of the JSON text, quotes and brackets included: an empty array takes 2 bytes
 * and the string "é" takes 4. The value must not be undefined, which has no JSON text to measure.
 */
const bytesOf = (value: unknown) => Buffer.byteLength(JSON.stringify(value));

/**
 * Brings four sources into rows with a common kind, id, name, bytes and updated_at. A library file
 * counts with all its revisions, so sizes of 100 and 150 give 250. Stored entries lose accountId
 * and fate before they go out, and those of kind workspace are left out, so they don't count as
 * used.
 */
function fileItems({ files, chats, imports, usage }: State, { id }: Account) {
  const isOwn = (one: { accountId: string }) => one.accountId === id;
  return [
    ...files.library.filter(isOwn).map((file) => ({
      kind: file.sentFrom ? 'attachment' : 'file',
      id: file.id,
      name: file.name,
      bytes: file.revisions.reduce((sum, one) => sum + one.size, 0),
      mime: file.mime,
      updated_at: file.revisions.at(-1)?.createdAt,
      folder: file.folder,
      chat_id: file.sentFrom ? file.sourceConversationId : null,
    })),
    ...imports.imports.filter(isOwn).map((one) => ({
      kind: 'history_import',
      id: one.id,
      name: one.filename,
      bytes: bytesOf(one.chats),
      updated_at: serverTime(one.uploadedAt),
    })),
    ...chats.conversations
      .filter((one) => one.imported && one.ownerId === id)
      .map((one) => ({
        kind: 'imported_chat',
        id: one.id,
        name: one.title,
        bytes: bytesOf(one.messages),
        updated_at: one.lastAt,
      })),
    ...usage.stored
      .filter((one) => isOwn(one) && one.kind !== 'workspace')
      .map(({ accountId: _accountId, fate: _fate, at, ...one }) => ({
        ...one,
        updated_at: serverTime(at),
      })),
  ];
}

const sumOf = (items: readonly { bytes: number }[]) => items.reduce((sum, { bytes }) => sum + bytes, 0);

export function storageRecord(state: State, account: Account) {
  // The largest come first. Sorting in place is fine because fileItems returns a new array, not
  // one from the state.
  const files = fileItems(state, account).sort((a, b) => b.bytes - a.bytes);
  const apps = state.apps.apps
    .filter((one) => one.accountId === account.id)
    .map(({ id, title, updatedAt }) => ({
      kind: 'app',
      id,
      name: title,
      bytes: APP_BYTES,
      updated_at: updatedAt,
    }));
  const used = sumOf(files) + sumOf(apps);
  // Usage can be above the limit. With 12 used of 10, the remainder is 0 and not -2, so callers
  // can test for exactly 0.
  const limit = state.usage.storageLimit;
  return {
    used_bytes: used,
    limit_bytes: limit,
    remaining_bytes: Math.max(0, limit - used),
    files_bytes: sumOf(files),
    apps_bytes: sumOf(apps),
    file_items: files,
    app_items: apps,
  };
}

/**
 * Adds one attachment exactly as large as the remaining room, after which requireRoom refuses. A
 * second call finds 0 bytes left and adds nothing.
 */
export function fillStorage(state: State, account: Account) {
  const { remaining_bytes: bytes } = storageRecord(state, account);
  if (bytes === 0) return;
  const thing = { kind: 'attachment', id: randomUUID(), name: 'Old recordings.zip', bytes, at: Date.now() };
  state.usage.stored.push({ accountId: account.id, ...thing });
}

/**
 * Knows nothing of the size of what is to be added: with a single byte left it still passes.
 */
export function requireRoom(state: State, account: Account) {
  if (storageRecord(state, account).remaining_bytes === 0) refuse(413, 'storage_quota');
}

/** What wasn't used for this many days and isn't pinned or otherwise kept. */
export function untouched({ chats, files, usage }: State, { id }: Account, days: number) {
  const before = Date.now() - days * DAY;
  // The times are strings without a zone and are read as UTC by adding the Z. A missing time, or
  // one that can't be parsed (NaN is never smaller), counts as not old, so the thing is kept.
  const isOld = (time: string | undefined) => !!time && Date.parse(`${time}Z`) < before;
  const oldChats = chats.conversations.filter(
    (one) =>
      one.ownerId === id &&
      one.kind === 'chat' &&
      !one.pinned &&
      !one.projectId &&
      !one.members.length &&
      isOld(one.lastAt),
  );
  // The last revision decides the age, so a recent edit keeps a file whose first revision is old.
  const oldFiles = files.library.filter(
    (one) =>
      one.accountId === id && !one.uploaded && one.folder === '/' && isOld(one.revisions.at(-1)?.createdAt),
  );
  const oldThings = usage.stored.filter(
    (one) => one.accountId === id && ['attachment', 'workspace'].includes(one.kind) && one.at < before,
  );
  return { oldChats, oldFiles, oldThings };
}

type Untouched = ReturnType<typeof untouched>;

/**
 * Stored attachments count as files here, while workspaces have their own number. The bytes cover
 * both, and each revision of a file.
 */
export const countsOf = ({ oldChats, oldFiles, oldThings }: Untouched): Freed => ({
  chats: oldChats.length,
  files: oldFiles.length + oldThings.filter(({ kind }) => kind === 'attachment').length,
  workspace: { items: oldThings.filter(({ kind }) => kind === 'workspace').length },
  bytes:
    sumOf(oldThings) +
    oldFiles.flatMap(({ revisions }) => revisions).reduce((sum, { size }) => sum + size, 0) +
    oldChats.reduce((sum, { messages }) => sum + bytesOf(messages), 0),
});

/**
 * Entries are compared by identity, so the lists must hold the very objects of the current state;
 * copies would leave the library and the stored entries as they are.
 */
export function deleteUntouched(service: Service, { oldChats, oldFiles, oldThings }: Untouched) {
  const { state, files } = service;
  deleteConversations(service, oldChats);
  for (const file of oldFiles) files.deleteLibraryFile(file);
  state.files.library = state.files.library.filter((one) => !oldFiles.includes(one));
  state.usage.stored = state.usage.stored.filter((one) => !oldThings.includes(one));
}
