import { session } from '@/api/session/session';
import { createFileQueue } from '@/cache/messages/fileQueue';
import { storedMessageIds } from '@/cache/outbox/outboxStore';
import { readJson, sweepUnfinished } from '@/cache/safeFiles';
import { stableFileName } from '@/cache/stableFileName';
import { storedJson } from '@/cache/storedJson';
import { flag, list, number, record, text } from '@/lib/readers';
import { documentFolder, fileInfo, listFolder, removeFile } from '@/platform/files/fileSystem';
import { appState } from '@/platform/system/appState';
import type { KeptDraft } from './composerDrafts';
import { emptyDraft, readParts } from './draft';

const FOLDER = `${documentFolder}duriv-drafts/`;

const storedDraft = record(
  { userId: text, conversation: text },
  {
    id: text,
    edits: text,
    writtenIn: text,
    editedQuestion: text,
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

const queue = createFileQueue();
const fileOf = (userId: string, conversation: string) =>
  `${FOLDER}${stableFileName(`${userId}\n${conversation}`)}.json`;

// A suspended app gets no timers: what waits for its second is written before.
appState.subscribe((phase) => {
  if (phase !== 'active') queue.flush();
});

let copying: Promise<unknown> | null = null;

/** What leaves a draft is written elsewhere first: whenever the app ends, one of both places has it. */
export function keepDraftFilesUntil(copied: Promise<unknown>) {
  const all = Promise.allSettled([copying, copied]).then(() => {
    if (copying === all) copying = null;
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
  if (!current()) {
    queue.remove(uri).catch(() => {});
    return;
  }
  const write = () => {
    const draft = current();
    // A chat that closes because its user signed out leaves nothing behind.
    if (!draft || session.getUserId() !== userId) return null;
    return storedJson({ ...draft, uploads: undefined, userId, conversation });
  };
  queue.write(uri, write).catch(() => {});
}

/** All that was kept so far is on the device, or can't be. Never fails. */
export async function draftsWritten(): Promise<void> {
  await copying;
  queue.flush();
  await queue.settled();
}

async function isThere({ uri }: { uri: string }): Promise<boolean> {
  const info = await fileInfo(uri).catch(() => null);
  return info?.exists === true;
}

async function readDraft(uri: string): Promise<StoredDraft | null> {
  const stored = await readJson(uri);
  const draft = storedDraft(stored);
  if (!draft) return null;
  const { id, edits, ...rest } = draft;
  const parts = readParts(stored);
  const there = await Promise.all(parts.files.map(isThere));
  const files = parts.files.filter((_, index) => there[index]);
  return { ...parts, ...rest, files, id: id ?? '', edits: edits ?? null };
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
    const isLeft = Boolean(rest.answers || rest.editedQuestion);
    const changed = isLeft ? queue.write(uri, () => storedJson(rest)) : queue.remove(uri);
    changed.catch(() => {});
    return isLeft ? [rest] : [];
  });
}

export async function draftsOnDevice(): Promise<StoredDraft[]> {
  await sweepUnfinished(FOLDER).catch(() => {});
  const found = await Promise.all((await fileNames()).map((name) => readDraft(FOLDER + name)));
  return withoutSent(found.filter((draft) => draft !== null));
}

/** Removes what one user left. Never fails. */
export async function forgetDraftFiles(userId: string): Promise<void> {
  await queue.settled();
  await Promise.allSettled(
    (await fileNames()).map(async (name) => {
      const draft = storedDraft(await readJson(FOLDER + name));
      if (draft?.userId === userId) await removeFile(FOLDER + name);
    }),
  );
}
