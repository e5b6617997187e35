import { session } from '@/api/session/session';
import { storedMessageIds } from '@/cache/outbox/outboxStore';
import { storedJson } from '@/cache/storedJson';
import { parseJson } from '@/lib/parseJson';
import { flag, list, number, oneOf, record, text } from '@/lib/readers';
import { stableFileName } from '@/lib/stableFileName';
import { documentFolder, fileInfo, listFolder, moveFile, removeFile } from '@/platform/files/fileSystem';
import { readJson, sweepUnfinished } from '@/platform/files/safeFiles';
import { otherWindows, ownWindow } from '@/platform/storage/openWindows';
import type { KeptDraft } from './composerDrafts';
import { emptyDraft, readParts } from './draft';
import { recordingsOf } from './keptTakes';
import {
  allWritten,
  fileQueue,
  forgetUnwritten,
  unwrittenTexts,
  writeLastWords,
  writeSurely,
} from './sureWrites';

const FOLDER = `${documentFolder}duriv-drafts/`;

const storedDraft = record(
  { userId: text, conversation: text },
  {
    id: text,
    edits: text,
    writtenIn: text,
    editedQuestion: text,
    editedId: text,
    asked: record({ project: text }),
    take: record(
      { uri: text, base: text, release: oneOf('text', 'send') },
      { isRefused: flag, earlier: list(text), untriedSec: number },
    ),
    answers: record({
      key: text,
      state: record({
        step: number,
        drafts: list(record({ picked: list(text), other: text, otherOn: flag, skipped: flag })),
      }),
    }),
  },
);

export type StoredDraft = KeptDraft & { readonly userId: string; readonly conversation: string };

/** Each window keeps its drafts by itself. Its name is known before any draft is kept. */
let ownName = '';

const fileOf = (userId: string, conversation: string, window = ownName) =>
  `${FOLDER}${stableFileName(`${userId}\n${conversation}`)}${window && `.${window}`}.json`;
const windowOf = (name: string) => /\.([^.]+)\.json/.exec(name)?.[1] ?? '';

/** Who signed out by themselves, and isn't signed in again. */
const signedOut = new Set<string>();

let copying: Promise<unknown> | null = null;
/** What was typed last and leaves its draft, by file: until it is copied, the draft is written as if it were there. */
const leaving = new Map<string, string>();

/** What leaves a draft is written elsewhere first: whenever the app ends, one of both places has it. */
export function keepDraftFilesUntil(copied: Promise<unknown>) {
  for (const [uri, words] of unwrittenTexts()) if (words) leaving.set(uri, words);
  const all = Promise.allSettled([copying, copied]).then(() => {
    if (copying !== all) return;
    copying = null;
    leaving.clear();
  });
  copying = all;
}

/** Writes the draft as it is when its turn comes. What can't be written is tried again with the next change. */
export function storeDraft(userId: string, conversation: string, current: () => KeptDraft | null): void {
  if (copying) {
    void copying.then(() => storeDraft(userId, conversation, current));
    return;
  }
  const uri = fileOf(userId, conversation);
  const write = () => {
    const draft = current();
    if (session.getUserId() === userId) signedOut.delete(userId);
    // A chat that closes because its user signed out leaves nothing behind.
    if (signedOut.has(userId)) return null;
    if (!draft) return leaving.get(uri) ?? null;
    return storedJson({ ...draft, uploads: undefined, userId, conversation });
  };
  writeSurely(uri, write, !current());
}

/** Answers when all that was kept so far is on the device; false when some of it can't be. Never fails. */
export async function draftsWritten(): Promise<boolean> {
  await copying;
  return allWritten();
}

async function isThere({ uri }: { uri: string }): Promise<boolean> {
  const info = await fileInfo(uri).catch(() => null);
  return info?.exists === true;
}

/** Something that isn't part of the message. */
export const waitsBeside = ({ answers, editedQuestion, take }: KeptDraft): boolean =>
  Boolean(answers || editedQuestion || take);

async function readDraft(uri: string): Promise<StoredDraft | null> {
  const stored = parseJson(unwrittenTexts().get(uri) ?? '') ?? (await readJson(uri));
  const draft = storedDraft(stored);
  if (!draft) return null;
  const { id, edits, take, asked, ...rest } = draft;
  const parts = readParts(stored);
  const there = await Promise.all(parts.files.map(isThere));
  const files = parts.files.filter((_, index) => there[index]);
  const keptTake = take && (await isThere(take)) ? take : null;
  const isWhole = files.length === parts.files.length;
  const rests = { files, take: keptTake, asked: isWhole ? asked : null, id: id ?? '', edits: edits ?? null };
  return { ...parts, ...rest, ...rests };
}

const fileNames = () => listFolder(FOLDER).catch((): string[] => []);

/** The app ended between the storing of a message and the removal of its draft. What waits beside it stays. */
async function withoutSent(found: readonly StoredDraft[]): Promise<StoredDraft[]> {
  if (!found.length) return [];
  const sent = await storedMessageIds().catch(() => new Set<string>());
  return found.flatMap((draft) => {
    if (!sent.has(draft.edits ?? draft.id)) return [draft];
    const uri = fileOf(draft.userId, draft.conversation);
    const rest = { ...draft, ...emptyDraft() };
    const isLeft = waitsBeside(rest);
    const changed = isLeft ? fileQueue.write(uri, () => storedJson(rest)) : fileQueue.remove(uri);
    changed.catch(() => {});
    return isLeft ? [rest] : [];
  });
}

/** Of this window, and of others that are closed, the newest first. */
async function filesToRestore(): Promise<readonly string[]> {
  ownName = await ownWindow();
  const open = await otherWindows();
  const isOurs = (name: string) => !open.has(windowOf(name));
  await sweepUnfinished(FOLDER, isOurs);
  await writeLastWords();
  // Storage may still refuse what the last page has handed over.
  const handedOver = [...unwrittenTexts().keys()].map((uri) => uri.slice(FOLDER.length));
  const names = [...new Set([...(await fileNames()), ...handedOver])].filter(isOurs);
  const own = names.filter((name) => windowOf(name) === ownName);
  const left = await Promise.all(
    names
      .filter((name) => !own.includes(name))
      .map(async (name) => ({ name, info: await fileInfo(FOLDER + name) })),
  );
  const timeOf = ({ info }: (typeof left)[number]) => (info.exists ? info.modifiedAt : 0);
  return [...own, ...left.sort((a, b) => timeOf(b) - timeOf(a)).map(({ name }) => name)];
}

/** A closed window's draft becomes ours, unless we have one for the chat: then it waits for a later start. */
async function takeOver(uri: string, { userId, conversation }: StoredDraft): Promise<boolean> {
  const own = fileOf(userId, conversation);
  if (uri === own) return true;
  if ((await fileInfo(own)).exists) return false;
  await moveFile(uri, own);
  return true;
}

export async function draftsOnDevice(): Promise<StoredDraft[]> {
  const names = await filesToRestore().catch(() => []);
  const drafts = await Promise.all(
    names.map(async (name) => ({ uri: FOLDER + name, draft: await readDraft(FOLDER + name) })),
  );
  const found: StoredDraft[] = [];
  for (const { uri, draft } of drafts) {
    if (draft && (await takeOver(uri, draft).catch(() => false))) found.push(draft);
  }
  return withoutSent(found);
}

/** Local addresses of the files and recordings that wait in stored drafts, those of other windows too. */
export async function filesOnDevice(): Promise<readonly string[]> {
  const drafts = await Promise.all((await fileNames()).map((name) => readJson(FOLDER + name)));
  return drafts.flatMap((draft) => {
    const take = storedDraft(draft)?.take;
    return [...readParts(draft).files.map(({ uri }) => uri), ...(take ? recordingsOf(take) : [])];
  });
}

/** Removes what one user left; somebody may still write in another window. Never fails. */
export async function forgetDraftFiles(userId: string): Promise<void> {
  signedOut.add(userId);
  await writeLastWords();
  await fileQueue.settled();
  for (const [uri, words] of unwrittenTexts())
    if (storedDraft(parseJson(words ?? ''))?.userId === userId) forgetUnwritten(uri);
  const open = await otherWindows().catch(() => new Set());
  const names = (await fileNames()).filter((name) => !open.has(windowOf(name)));
  await Promise.allSettled(
    names.map(async (name) => {
      const draft = storedDraft(await readJson(FOLDER + name));
      if (draft?.userId === userId) await removeFile(FOLDER + name);
    }),
  );
}
