import { type HistoryMessage, inHistoryOrder, insertPromptByTime } from '@/cache/messages/historyPages';
import { contentText } from '@/conversations/transcript/contentText';
import { isRecord } from '@/lib/isRecord';
import { oneLine } from '@/lib/oneLine';
import { id } from '@/lib/readers';
import { timestampIso, timestampMillis } from '@/lib/timestamps';

type History = readonly HistoryMessage[];
type Fields = Readonly<Record<string, unknown>>;

/** A message of the user that the server reports while its reply is running. It may come from another device. */
export type ReportedMessage = {
  id: string;
  content: unknown;
  additional_kwargs: Readonly<Record<string, unknown>>;
  timestamp: string;
};

/** Two reports within this time may be of the same message. */
const SAME_MESSAGE_MS = 3000;

/** Joins the text and attachments of a message, which the server reports separately. */
export function crossDeviceContent({ content = '', rich_content: rich }: Fields): unknown {
  const [first, ...others] = Array.isArray(rich) ? rich : [];
  if (first === undefined) return content;
  const isRepeated =
    typeof content === 'string' && typeof first === 'string' && first.trim() === content.trim();
  const blocks = isRepeated ? others : [first, ...others];
  if (!blocks.length) return content;
  if (!Array.isArray(content)) return content === '' ? blocks : [content, ...blocks];
  // Some reports contain the attachments twice.
  const knownBlocks = new Set(content.map((item) => JSON.stringify(item)));
  return [...content, ...blocks.filter((item) => !knownBlocks.has(JSON.stringify(item)))];
}

export function timestampOf(value: unknown): string {
  if (typeof value === 'string' && value) return value;
  return typeof value === 'number' && Number.isFinite(value) ? timestampIso(value) : new Date().toISOString();
}

export function reportedMessage(message: Fields, fallbackId: string): ReportedMessage {
  return {
    id: id(message.id) ?? id(message.client_msg_id) ?? fallbackId,
    content: crossDeviceContent(message),
    additional_kwargs: {
      ...(isRecord(message.additional_kwargs) && message.additional_kwargs),
      ...(isRecord(message.metadata) && message.metadata),
    },
    timestamp: timestampOf(message.timestamp ?? message.created_at),
  };
}

const singleLineText = (content: unknown) => oneLine(contentText(content));

/** Whether a report without an id belongs to the last message. */
function isLastPrompt(history: History, message: ReportedMessage): boolean {
  // Reports without an id got one that begins like this (`fallbackId`).
  if (message.id && !/^(?:snapshot|event)-/.test(message.id)) return false;
  const last = history.findLast(({ is_user }) => is_user);
  const text = singleLineText(message.content);
  if (!last || !text || text !== singleLineText(last.content)) return false;
  const distanceMs = Math.abs(timestampMillis(last.timestamp) - timestampMillis(message.timestamp));
  return Number.isNaN(distanceMs) ? last === history.at(-1) : distanceMs < SAME_MESSAGE_MS;
}

export function withReportedMessage(messages: History, message: ReportedMessage): History {
  const history = inHistoryOrder(messages);
  const isSame = (item: HistoryMessage) => String(item.id) === message.id;
  if (history.some(isSame)) {
    return history.map((item) =>
      isSame(item)
        ? { ...item, additional_kwargs: { ...item.additional_kwargs, ...message.additional_kwargs } }
        : item,
    );
  }
  if (isLastPrompt(history, message)) return history;
  const { id, content, additional_kwargs, timestamp } = message;
  return insertPromptByTime(history, { id, is_user: true, content, additional_kwargs, timestamp });
}
