import { createHash } from 'node:crypto';
import { textOfContent } from '../chats/messages';
import type { Message } from '../chats/state';
import { isRecord } from '../core/http';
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

const DOWNLOAD = /\/api\/sandbox\/[\w-]+\/files\/download\?path=([^\s)"'<>&]+)/g;
const nameOf = (path: string) => path.split('/').at(-1) ?? path;

/** Those that came with the message, and those that its text points to. */
function filesOf({ token }: SharedChat, { content }: Message): FileOfShare[] {
  const blocks: readonly unknown[] = Array.isArray(content) ? content : [];
  const attached = blocks.filter(isRecord).flatMap(({ sandboxPath, file_path, name }) => {
    const path = sandboxPath ?? file_path;
    return typeof path === 'string' ? [{ path, name: typeof name === 'string' ? name : nameOf(path) }] : [];
  });
  const named = [...textOfContent(content).matchAll(DOWNLOAD)].map(([, path = '']) => ({
    path: decodeURIComponent(path),
    name: nameOf(decodeURIComponent(path)),
  }));
  const files = new Map([...named, ...attached].map((file) => [file.path, file]));
  return [...files.values()].map((file) => ({ ...file, id: fileId(token, file.path) }));
}

/** The messages as readers of the link get them: without what belongs to their owner alone. */
export const sharedMessages = (share: SharedChat) =>
  share.messages.map((message) => ({
    id: message.id,
    role: message.is_user ? 'user' : 'assistant',
    text: textOfContent(message.content).replace(
      DOWNLOAD,
      (_, path: string) =>
        `/api/share/conversation/${share.token}/files/${fileId(share.token, decodeURIComponent(path))}`,
    ),
    attachments: filesOf(share, message).map(({ id, name }) => ({ id, name, mime_type: typeOfName(name) })),
  }));

export const fileOfShare = (share: SharedChat, id: string): FileOfShare | undefined =>
  share.messages.flatMap((message) => filesOf(share, message)).find((file) => file.id === id);
