import { Unzip, UnzipInflate } from 'fflate';
import { type Fields, isRecord, Refusal, refuse, textOf } from '../core/http';

const LARGEST_JSON = 64 * 1024 * 1024;
const PIECE = 16 * 1024;
/** Newer exports split the chats into numbered files. */
const CHAT_FILES = /(?:^|\/)conversations(?:-\d+)?\.json$/i;

type ExportedMessage = { isUser: boolean; text: string; at: number | null };
export type ExportedChat = { id: string; title: string; at: number | null; messages: ExportedMessage[] };

const isZip = (bytes: Uint8Array) => bytes[0] === 0x50 && bytes[1] === 0x4b;

/** Unpacks the chat files in memory, with a limit: a small archive may expand enormously. */
function unpack(bytes: Uint8Array): string[] {
  const texts: { name: string; parts: Uint8Array[] }[] = [];
  let size = 0;
  const archive = new Unzip((file) => {
    if (!CHAT_FILES.test(file.name)) return;
    const parts: Uint8Array[] = [];
    texts.push({ name: file.name, parts });
    file.ondata = (failure, part) => {
      if (failure) throw failure;
      size += part.length;
      if (size > LARGEST_JSON) refuse(413, 'json_too_large');
      parts.push(part);
    };
    file.start();
  });
  archive.register(UnzipInflate);
  // In small pieces, since the output of each is in memory before it can be counted.
  for (let at = 0; at < bytes.length; at += PIECE) {
    archive.push(bytes.subarray(at, at + PIECE), at + PIECE >= bytes.length);
  }
  return texts
    .sort((one, other) => one.name.localeCompare(other.name, 'en', { numeric: true }))
    .map(({ parts }) => Buffer.concat(parts).toString('utf8'));
}

function jsonOf(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return refuse(400, 'invalid_export');
  }
}

function textsOf(bytes: Uint8Array): string[] {
  if (!isZip(bytes)) {
    return bytes.length > LARGEST_JSON
      ? refuse(413, 'json_too_large')
      : [Buffer.from(bytes).toString('utf8')];
  }
  try {
    return unpack(bytes);
  } catch (failure) {
    if (failure instanceof Refusal) throw failure;
    return refuse(400, 'invalid_export');
  }
}

/** Exports use seconds. Invalid dates count as unknown. */
function timeOf(value: unknown): number | null {
  const at = Number(value) * 1000;
  return typeof value === 'number' && !Number.isNaN(new Date(at).getTime()) ? at : null;
}

function messageOf({ message }: Fields): ExportedMessage | null {
  if (!isRecord(message) || !isRecord(message.author) || !isRecord(message.content)) return null;
  const { role } = message.author;
  const { parts } = message.content;
  const isHidden =
    isRecord(message.metadata) && message.metadata.is_visually_hidden_from_conversation === true;
  const text = Array.isArray(parts) ? parts.filter((part) => typeof part === 'string').join('\n') : '';
  if ((role !== 'user' && role !== 'assistant') || isHidden || !text.trim()) return null;
  return { isUser: role === 'user', text, at: timeOf(message.create_time) };
}

/** Messages form a tree: the branch shown last leads from the newest leaf to the root. */
function chatOf(value: Fields & { mapping: Record<string, unknown> }): ExportedChat {
  const nodes = new Map(Object.entries(value.mapping));
  const messages: ExportedMessage[] = [];
  let place = textOf(value.current_node);
  while (nodes.has(place)) {
    const node = nodes.get(place);
    // Removing visited nodes ends a loop in a broken file.
    nodes.delete(place);
    if (!isRecord(node)) break;
    const message = messageOf(node);
    if (message) messages.unshift(message);
    place = textOf(node.parent);
  }
  return {
    id: textOf(value.conversation_id) || textOf(value.id),
    title: textOf(value.title),
    at: timeOf(value.create_time),
    messages,
  };
}

/** The chats of an official export; throws a refusal that says what is wrong with the file. */
export function readExport(bytes: Uint8Array): ExportedChat[] {
  const lists = textsOf(bytes).map(jsonOf);
  const records = lists.flat().filter(isRecord);
  const isKnown = lists.length > 0 && lists.every(Array.isArray);
  const chats = records.flatMap((record) => {
    const { mapping } = record;
    return isRecord(mapping) ? [chatOf({ ...record, mapping })] : [];
  });
  if (!isKnown || (records.length > 0 && !chats.length)) return refuse(400, 'unsupported_export');
  const readable = chats.filter(({ messages }) => messages.length > 0);
  return readable.length ? readable : refuse(400, 'empty_export');
}
