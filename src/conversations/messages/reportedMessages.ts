import { type HistoryMessage, inHistoryOrder, withPromptInTime } from '@/cache/messages/historyPages';
import { contentText } from '@/conversations/transcript/contentText';
import { isRecord } from '@/lib/isRecord';
import { oneLine } from '@/lib/oneLine';
import { id } from '@/lib/readers';
import { timestampIso, timestampMillis } from '@/lib/timestamps';

type History = readonly HistoryMessage[];
type Fields = Readonly<Record<string, unknown>>;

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
  const known = new Set(content.map((one) => JSON.stringify(one)));
  return [...content, ...blocks.filter((one) => !known.has(JSON.stringify(one)))];
}

export function timestampOf(value: unknown): string {
  if (typeof value === 'string' && value) return value;
  return typeof value === 'number' && Number.isFinite(value) ? timestampIso(value) : new Date().toISOString();
}

export function reportedMessage(message: Fields, otherwiseId: string): ReportedMessage {
  return {
    id: id(message.id) ?? id(message.client_msg_id) ?? otherwiseId,
    content: crossDeviceContent(message),
    additional_kwargs: {
      ...(isRecord(message.additional_kwargs) && message.additional_kwargs),
      ...(isRecord(message.metadata) && message.metadata),
    },
    timestamp: timestampOf(message.timestamp ?? message.created_at),
  };
}

const collapsed = (content: unknown) => oneLine(contentText(content));

/** Whether a report without an id belongs to the last message. */
function isLastPrompt(history: History, message: ReportedMessage): boolean {
  if (message.id && !/^(?:snapshot|event)-/.test(message.id)) return false;
  const last = history.findLast(({ is_user }) => is_user);
  const text = collapsed(message.content);
  if (!last || !text || text !== collapsed(last.content)) return false;
  const apart = Math.abs(timestampMillis(last.timestamp) - timestampMillis(message.timestamp));
  return Number.isNaN(apart) ? last === history.at(-1) : apart < SAME_MESSAGE_MS;
}

export function withReportedMessage(unordered: History, message: ReportedMessage): History {
  const history = inHistoryOrder(unordered);
  const isSame = (one: HistoryMessage) => String(one.id) === message.id;
  if (history.some(isSame)) {
    return history.map((one) =>
      isSame(one)
        ? { ...one, additional_kwargs: { ...one.additional_kwargs, ...message.additional_kwargs } }
        : one,
    );
  }
  if (isLastPrompt(history, message)) return history;
  const { id, content, additional_kwargs, timestamp } = message;
  return withPromptInTime(history, { id, is_user: true, content, additional_kwargs, timestamp });
}
