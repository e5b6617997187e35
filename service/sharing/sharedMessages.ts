import { createHash } from 'node:crypto';
import { textOfContent } from '../chats/messages';
import type { Message } from '../chats/state';
import { isRecord, textOf } from '../core/http';
import { typeOfName } from '../files/sendFile';
import type { SharedChat } from './state';

type FileOfShare = { id: string; path: string; name: string };

/** Says nothing of where the file lies, and stays the same. */
function fileId(token: string, path: string) {
  const hash = createHash('sha1').update(`${token} ${path}`).digest('hex');
  return [
    hash.slice(0, 8),
    hash.slice(8, 12),
    hash.slice(12, 16),
    hash.slice(16, 20),
    hash.slice(20, 32),
  ].join('-');
}

/** Names may hold brackets, as copies do: "coast (3).jpg". */
const DOWNLOAD =
  /\/api\/sandbox\/[\w-]+\/files\/download\?path=((?:[^\s()"<>&]|\([^\s()"<>&]*\))+)(&(?=\w))?/g;
const nameOf = (path: string) => path.split('/').at(-1) ?? path;

/** People write such things, too, and not always whole ones. */
function readWritten(read: (written: string) => unknown, written: string): unknown {
  try {
    return read(written);
  } catch {
    return written;
  }
}
const pathOf = (written: string) => textOf(readWritten(decodeURIComponent, written));

/** Readers of a link see no such card, but the file that was made. */
const BUILD = /<qelbuild>(.*?)<\/qelbuild>/gs;

function madeFiles(text: string) {
  return [...text.matchAll(BUILD)].flatMap(([, written = '']) => {
    const build = readWritten(JSON.parse, written);
    if (!isRecord(build) || !isRecord(build.file)) return [];
    const path = textOf(build.file.file);
    return path ? [{ path, name: textOf(build.file.name) || nameOf(path) }] : [];
  });
}

/** Those that came with the message, and those that its text points to. */
function filesOf({ token }: SharedChat, { content }: Message): FileOfShare[] {
  const blocks: readonly unknown[] = Array.isArray(content) ? content : [];
  const attached = blocks.filter(isRecord).flatMap(({ sandboxPath, file_path, name }) => {
    const path = sandboxPath ?? file_path;
    return typeof path === 'string' ? [{ path, name: typeof name === 'string' ? name : nameOf(path) }] : [];
  });
  const text = textOfContent(content);
  const named = [...text.matchAll(DOWNLOAD)].map(([, written = '']) => {
    const path = pathOf(written);
    return { path, name: nameOf(path) };
  });
  const files = new Map([...named, ...madeFiles(text), ...attached].map((file) => [file.path, file]));
  return [...files.values()].map((file) => ({ ...file, id: fileId(token, file.path) }));
}

/** The messages as readers of the link get them: without what belongs to their owner alone. */
export const sharedMessages = (share: SharedChat) =>
  share.messages.map((message) => ({
    id: message.id,
    role: message.is_user ? 'user' : 'assistant',
    text: textOfContent(message.content)
      .replace(BUILD, '')
      .replace(
        DOWNLOAD,
        (_, written: string, more?: string) =>
          `/api/share/conversation/${share.token}/files/${fileId(share.token, pathOf(written))}${more ? '?' : ''}`,
      ),
    imported_history: message.additional_kwargs.imported_history === true,
    attachments: filesOf(share, message).map(({ id, name }) => ({ id, name, mime_type: typeOfName(name) })),
  }));

export const fileOfShare = (share: SharedChat, id: string): FileOfShare | undefined =>
  share.messages.flatMap((message) => filesOf(share, message)).find((file) => file.id === id);
