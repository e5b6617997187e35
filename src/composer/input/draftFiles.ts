import { session } from '@/api/session/session';
import { createFileQueue } from '@/cache/messages/fileQueue';
import { storedMessageIds } from '@/cache/outbox/outboxStore';
import { readJson, sweepUnfinished } from '@/cache/safeFiles';
import { stableFileName } from '@/cache/stableFileName';
import { storedJson } from '@/cache/storedJson';
import type { PickedFile } from '@/composer/attachments/pickedFile';
import { flag, list, number, oneOf, orNull, type Read, record, text } from '@/lib/readers';
import { documentFolder, fileInfo, listFolder, removeFile } from '@/platform/files/fileSystem';
import { appState } from '@/platform/system/appState';
import type { ComposerDraft } from './composerDrafts';

const FOLDER = `${documentFolder}duriv-drafts/`;

const storedFile = record(
  { uri: text, name: text, mime: text, isImage: flag },
  {
    size: number,
    isVideo: flag,
    isAudio: flag,
    durationSec: number,
    mediaLibraryId: text,
    original: flag,
    transcript: text,
    transcriptId: text,
  },
);
const storedDraft = record(
  { userId: text, conversation: text, text, files: list(storedFile) },
  {
    scenario: orNull(oneOf('image', 'video')),
    sendsAs: orNull(text),
    editing: orNull(text),
    writtenIn: orNull(text),
  },
);

/** Uploads don't outlast the app. */
type Content = Omit<ComposerDraft, 'uploads' | 'failed'>;
export type StoredDraft = Content & { readonly userId: string; readonly conversation: string };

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
export function storeDraft(userId: string, conversation: string, current: () => Content | null): void {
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
    const { text, files, scenario, sendsAs, editing, writtenIn } = draft;
    return storedJson({ userId, conversation, text, files, scenario, sendsAs, editing, writtenIn });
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
  const draft = storedDraft(await readJson(uri));
  if (!draft) return null;
  const there = await Promise.all(draft.files.map(isThere));
  const files = draft.files.filter((_, index) => there[index]).map(toPickedFile);
  return { ...draft, files, scenario: draft.scenario ?? null };
}

const toPickedFile = (file: Read<typeof storedFile>): PickedFile => ({
  uri: file.uri,
  name: file.name,
  mime: file.mime,
  isImage: file.isImage,
  size: file.size ?? undefined,
  isVideo: file.isVideo ?? undefined,
  isAudio: file.isAudio ?? undefined,
  durationSec: file.durationSec ?? undefined,
  mediaLibraryId: file.mediaLibraryId ?? undefined,
  original: file.original ?? undefined,
  transcript: file.transcript ?? undefined,
  transcriptId: file.transcriptId ?? undefined,
});

const fileNames = () => listFolder(FOLDER).catch((): string[] => []);

/** The app ended between the storing of a message and the removal of its draft. */
async function withoutSent(found: readonly StoredDraft[]): Promise<StoredDraft[]> {
  if (!found.length) return [];
  const sent = await storedMessageIds().catch(() => new Set<string>());
  return found.filter(({ sendsAs, userId, conversation }) => {
    const wasSent = Boolean(sendsAs && sent.has(sendsAs));
    if (wasSent) queue.remove(fileOf(userId, conversation)).catch(() => {});
    return !wasSent;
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
