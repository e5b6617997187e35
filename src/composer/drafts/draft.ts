import { nextId } from '@/conversations/transcript/localIds';
import type { PickedFile } from '@/files/pickedFile';
import {
  fields,
  flag,
  list,
  number,
  oneOf,
  orNull,
  otherwise,
  type Reader,
  record,
  text,
} from '@/lib/readers';

/** How a part of a message is read from a file and combined with another one. */
type PartKind<T> = {
  empty: T;
  read: Reader<T>;
  /**
   * Combines what is in the composer with a message that returns to it, for instance because it couldn't be
   * sent. `gap` separates the two texts.
   */
  join(written: T, returned: T, gap: string): T;
};

const textPart: PartKind<string> = {
  empty: '',
  read: otherwise(text, ''),
  join: (written, returned, gap) =>
    written.trim() && returned ? written.trimEnd() + gap + returned : returned || written,
};

const singlePart = <T>(read: Reader<T>): PartKind<T | null> => ({
  empty: null,
  read: orNull(read),
  join: (written, returned) => written ?? returned,
});

const listPart = <T>(read: Reader<T>, keyOf: (item: T) => string): PartKind<readonly T[]> => ({
  empty: [],
  read: otherwise(list(read), []),
  join: (written, returned) => [
    ...written,
    ...returned.filter((item) => !written.some((other) => keyOf(other) === keyOf(item))),
  ],
});

const readStoredFile = record(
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

const readFile: Reader<PickedFile> = (value) => {
  const file = readStoredFile(value);
  return (
    file && {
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
    }
  );
};

const idAndName = { id: text, name: text };
const idOf = ({ id }: { id: string }) => id;

/**
 * Everything that a message can consist of. Parts listed here are stored, sent, cleared and restored. A new
 * part also needs an action that calls `changeDraft`, and a view.
 */
const PARTS = {
  text: textPart,
  files: listPart(readFile, ({ uri }) => uri),
  replyTo: singlePart(record({ mid: text, name: text, text })),
  pendingApp: singlePart(record({ title: text }, { id: text, token: text, url: text })),
  /** What the message shall create. */
  scenario: singlePart(oneOf('image', 'video')),
  skill: singlePart(record(idAndName, { icon: text })),
  /** Connectors chosen in the @ menu. */
  mentionChips: listPart(
    record(idAndName, { color: text, mono: text, logo: record({}, { vb: text, body: text }) }),
    idOf,
  ),
  mentionBots: listPart(record(idAndName), idOf),
};

export type MessageParts = { readonly [Name in keyof typeof PARTS]: (typeof PARTS)[Name]['empty'] };
type PartName = keyof MessageParts;

export type Draft = MessageParts & {
  readonly id: string;
  /** The id of the unsent message that is being edited. When sent again, it keeps its place and id. */
  readonly edits: string | null;
  /** The names of files that Android has deleted to make room. */
  readonly lostFiles: readonly string[];
};

/** `PARTS` with a type that relates each name to the value of its part. */
const typedParts: { readonly [Name in PartName]: PartKind<MessageParts[Name]> } = PARTS;
const isPart = (name: string): name is PartName => name in PARTS;
const PART_NAMES = Object.keys(PARTS).filter(isPart);

type MakePart = <Name extends PartName>(name: Name, part: PartKind<MessageParts[Name]>) => MessageParts[Name];

function makeParts(make: MakePart): MessageParts {
  const parts: { -readonly [Name in PartName]?: MessageParts[Name] } = {};
  const add = <Name extends PartName>(name: Name) => {
    parts[name] = make(name, typedParts[name]);
  };
  for (const name of PART_NAMES) add(name);
  // The loop above has set every part.
  return parts as MessageParts;
}

export const emptyDraft = (): Draft => ({
  ...makeParts((_, part) => part.empty),
  id: nextId('u'),
  edits: null,
  lostFiles: [],
});

export const messagePartsOf = (message: MessageParts): MessageParts => makeParts((name) => message[name]);

export function readParts(value: unknown): MessageParts {
  const stored = fields(value);
  return makeParts((name, part) => part.read(stored?.[name]) ?? part.empty);
}

/** `written` is in the composer, and `returned` is the message that is added to it. */
export const joinParts = (written: MessageParts, returned: MessageParts, gap = '\n\n'): MessageParts =>
  makeParts((name, part) => part.join(written[name], returned[name], gap));

const isBlank = (part: MessageParts[PartName]) =>
  typeof part === 'string' ? !part.trim() : !part || (Array.isArray(part) && !part.length);

export const isEmpty = (draft: MessageParts): boolean => PART_NAMES.every((name) => isBlank(draft[name]));
