/*
 * Turns the files of a saved message into attachment blocks. They come from two places: structured
 * content blocks, or a JSON list embedded in the message text. Both paths pass unknown input
 * through readers first, then build a block, and leave out what gives none. The last function
 * strips the embedded list and its notes from the text, so attachments have to be read from the
 * text before it is stripped.
 */
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { t } from '@/i18n/translation';
import { parseJson } from '@/lib/parseJson';
import { flag, list, number, type Read, record, text } from '@/lib/readers';

export const fileFields = {
  name: text,
  alt: text,
  src: text,
  href: text,
  sandboxPath: text,
  sandbox_path: text,
  file_path: text,
  size: number,
};

const readSavedBlock = record(
  { type: text },
  {
    ...fileFields,
    original: flag,
    dur: number,
    transcript: text,
    transcriptId: text,
  },
);
type SavedBlock = Read<typeof readSavedBlock>;

type StoredFile = Pick<SavedBlock, 'href' | 'file_path' | 'size'>;

const fileBlock = ({ href, file_path, size }: StoredFile, name: string): AttachmentBlock => ({
  type: 'attachment',
  name,
  href: href ?? '',
  file_path: file_path ?? '',
  size: size ?? 0,
});

/** For a picture whose address is unknown. */
const pictureFile = (path: string | undefined, name: string | null | undefined): AttachmentBlock | null =>
  path ? fileBlock({ file_path: path }, name ?? t('chat.imageFallbackName')) : null;

/**
 * Returns null for a block that can't be shown: an unknown type, a picture with neither address
 * nor path, or an attachment without a name.
 */
function attachmentFromBlock(block: SavedBlock): AttachmentBlock | null {
  const { type, name, alt, original, dur, transcript, transcriptId } = block;
  // An empty string counts as missing here, which ?? would not do: with sandboxPath '' and
  // sandbox_path '/a.png', the path is '/a.png'.
  const path = block.sandboxPath || block.sandbox_path || undefined;
  const src = block.src ?? undefined;
  const size = block.size ?? undefined;
  switch (type) {
    case 'image':
      if (src === undefined) return pictureFile(path, name);
      return {
        type: 'image',
        src,
        name: name ?? 'image',
        alt: alt ?? name ?? 'image',
        sandboxPath: path,
        ...(original && { original }),
        ...(size && { size }),
      };
    case 'image_ref':
      return pictureFile(path, name);
    case 'attachment':
      return typeof name === 'string' ? fileBlock(block, name) : null;
    case 'video':
    case 'video_ref':
      // Unlike a picture, a video or audio block is returned even if it has neither address nor
      // path. The path is then an empty string.
      return { type: 'video', name: name ?? 'video', sandboxPath: path ?? '', src, size };
    case 'audio':
      return {
        type: 'audio',
        name: name ?? 'voice',
        sandboxPath: path ?? '',
        src,
        dur: dur ?? undefined,
        transcript: transcript ?? undefined,
        transcriptId: transcriptId ?? undefined,
      };
    default:
      return null;
  }
}

export function blocksFromContent(content: unknown): readonly AttachmentBlock[] {
  const blocks = Array.isArray(content) ? content : [];
  // An empty array adds nothing in flatMap, so unusable items vanish and the others keep their
  // order.
  return blocks.flatMap((item) => {
    const block = readSavedBlock(item);
    return (block && attachmentFromBlock(block)) ?? [];
  });
}

/**
 * The s flag lets the JSON span several lines, and the lazy group ends at the first closing tag.
 */
const FILE_LIST = /<!--ATTACHED_FILES_JSON-->(.*?)<!--\/ATTACHED_FILES_JSON-->/s;
const readFileList = list(record({ name: text }, { href: text, file_path: text, size: number }));

/** Older apps wrote a message's files into its text. */
export function attachmentsFromText(message: string): readonly AttachmentBlock[] {
  const [, json = ''] = FILE_LIST.exec(message) ?? [];
  const files = readFileList(parseJson(json)) ?? [];
  return files.map((file) => fileBlock(file, file.name));
}

/**
 * For instance "[USER UPLOADED FILE: a.pdf] <file_content>…</file_content>". The first pattern removes everything
 * up to the list of files, or to the end if there is none.
 */
const FILE_NOTES: readonly RegExp[] = [
  /\[USER UPLOADED FILE.*?(?=<!--ATTACHED_FILES_JSON-->|$)/s,
  /<!--ATTACHED_FILES_JSON-->.*?<!--\/ATTACHED_FILES_JSON-->/gs,
  /<!--ATTACHED_FILES-->.*?<!--\/ATTACHED_FILES-->/gs,
  /\[USER UPLOADED FILE:[^\]]+\]\s*<file_content>.*?<\/file_content>\n?/gis,
  /\[USER UPLOADED FILE:.*\n?/gi,
  /\[USER UPLOADED FILES - Available in Sandbox\].*\n(?:.*\n)*?.*sandbox tools.*\n?/gi,
];

/**
 * Each pattern works on the result of the one before, and the order matters. The first stops at
 * the opening tag of the list, so it must run while the list is still there. If the list were
 * removed earlier, the first pattern would run to the end and also delete what the user wrote
 * behind the list.
 */
export const withoutFileNotes = (message: string): string =>
  FILE_NOTES.reduce((text, note) => text.replace(note, ''), message).trim();
