import { createHash } from 'node:crypto';
import { isHiddenTag } from '@/render/markup/cardKinds';
import { citationNodeId } from '@/render/markup/citationLinks';
import { protectCode } from '@/render/markup/codeParts';
import { htmlToMarkdown } from '@/render/markup/htmlToMarkdown';
import { ProtectedParts, withoutForeignPlaceholders } from '@/render/markup/placeholders';
import { unwrapProseFences } from '@/render/markup/proseFences';
import {
  healQelMarkers,
  isCommonTag,
  jsonBody,
  replaceBlocks,
  tagBlocks,
  writeBlock,
} from '@/render/markup/replyMarkup';
import { textOfContent } from '../chats/messages';
import type { Message } from '../chats/state';
import { isRecord, textOf } from '../core/http';
import { typeOfName } from '../files/sendFile';
import type { SharedChat } from './state';

type FileOfShare = { id: string; path: string; name: string };

/** A stable id that reveals neither the owner nor the path. */
function idInShare(token: string, what: string) {
  const hash = createHash('sha1').update(`${token} ${what}`).digest('hex');
  return [
    hash.slice(0, 8),
    hash.slice(8, 12),
    hash.slice(12, 16),
    hash.slice(16, 20),
    hash.slice(20, 32),
  ].join('-');
}

/** Names may contain brackets, as in "coast (3).jpg". */
const DOWNLOAD =
  /\/api\/sandbox\/[\w-]+\/files\/download\?path=((?:[^\s()"<>&]|\([^\s()"<>&]*\))+)(&(?=\w))?/g;
const nameOf = (path: string) => path.split('/').at(-1) ?? path;

/** Broken escape sequences stay as they are written. */
function readWritten(read: (written: string) => unknown, written: string): unknown {
  try {
    return read(written);
  } catch {
    return written;
  }
}
const pathOf = (written: string) => textOf(readWritten(decodeURIComponent, written));

const shownPaths = (reply: string): ReadonlySet<string> =>
  new Set([...reply.matchAll(DOWNLOAD)].map(([, written = '']) => pathOf(written)));

const MADE = /^made\/(?!.*\.\.)/;

/** Readers of a link get the built file in place of its card. */
function madeFiles(reply: string) {
  return tagBlocks(reply, (name) => name === 'qelbuild').flatMap(({ body }) => {
    const build = jsonBody(body);
    if (!isRecord(build?.file)) return [];
    const path = textOf(build.file.file);
    return MADE.test(path) ? [{ path, name: textOf(build.file.name) || nameOf(path) }] : [];
  });
}

function filesOf({ token }: SharedChat, { content, is_user }: Message): FileOfShare[] {
  const blocks: readonly unknown[] = Array.isArray(content) ? content : [];
  const attached = blocks.filter(isRecord).flatMap(({ sandboxPath, file_path, name }) => {
    const path = sandboxPath ?? file_path;
    return typeof path === 'string' ? [{ path, name: typeof name === 'string' ? name : nameOf(path) }] : [];
  });
  const reply = is_user ? '' : textOfContent(content);
  const named = [...shownPaths(reply)].map((path) => ({ path, name: nameOf(path) }));
  const files = new Map([...named, ...madeFiles(reply), ...attached].map((file) => [file.path, file]));
  return [...files.values()].map((file) => ({ ...file, id: idInShare(token, file.path) }));
}

/** Internal markers, and links without text. */
const HIDDEN = [/\[(?:TOOL_MARKER:|image id=|db:)[^[\]\n]*\]/g, /(?<!!)\[[\s\u200b]*\]\([^\s()]*\)/g];

/** Removes what the owner never saw: readers receive the raw text. */
function withoutHidden(reply: string): string {
  const blocks = replaceBlocks(healQelMarkers(withoutForeignPlaceholders(reply)), isHiddenTag, {
    replace: ({ name, body }) => {
      const id = name === 'qelciteg' && citationNodeId(body);
      return id ? writeBlock(name, { id }) : '';
    },
  });
  const aside = new ProtectedParts();
  const prose = replaceBlocks(protectCode(unwrapProseFences(blocks), aside), isCommonTag);
  const seen = HIDDEN.reduce((text, hidden) => text.replace(hidden, ''), prose);
  return aside.restore(htmlToMarkdown(seen));
}

function textFor({ token }: SharedChat, { content, is_user }: Message): string {
  const text = textOfContent(content);
  if (is_user) return text;
  const paths = shownPaths(text);
  return withoutHidden(text).replace(DOWNLOAD, (address, written: string, more?: string) => {
    const path = pathOf(written);
    const shared = `/api/share/conversation/${token}/files/${idInShare(token, path)}${more ? '?' : ''}`;
    return paths.has(path) ? shared : address;
  });
}

/**
 * Who wrote a message that isn't the owner's. With the real account id, any reader could become that person's
 * friend.
 */
function writerOf({ token, ownerId }: SharedChat, { is_user, metadata: { sender } }: Message) {
  const id = is_user && isRecord(sender) ? textOf(sender.user_id) : '';
  if (!id || id === ownerId || !isRecord(sender)) return undefined;
  return { user_id: idInShare(token, id), name: sender.name, username: sender.username };
}

export const sharedMessages = (share: SharedChat) =>
  share.messages.map((message) => ({
    id: message.id,
    role: message.is_user ? 'user' : 'assistant',
    text: textFor(share, message),
    writer: writerOf(share, message),
    imported_history: message.additional_kwargs.imported_history === true,
    attachments: filesOf(share, message).map(({ id, name }) => ({ id, name, mime_type: typeOfName(name) })),
  }));

export const fileOfShare = (share: SharedChat, id: string): FileOfShare | undefined =>
  share.messages.flatMap((message) => filesOf(share, message)).find((file) => file.id === id);
