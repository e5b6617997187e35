/*
 * Makes the copies of chat messages that go into storage, in two sizes. The snapshot copy reduces
 * a message to plain text and a few chosen extras, while the copy for a chat's own file keeps the
 * structure of the content and whatever extras pass through persistedValue. Both take ids, times,
 * feedback and tool calls from basicFields, and the sender from metadataOf. Input that isn't a
 * list gives an empty list, and entries that aren't records are dropped.
 */
import { botMessageMetadata } from '@/conversations/transcript/messageMetadata';
import { type Fields, isRecord } from '@/lib/isRecord';
import { fields } from '@/lib/readers';
import { HISTORY_PAGE_SIZE, type HistoryMessage } from './historyPages';
import { sanitizePersistedTools } from './persistedTools';
import { PERSISTED_MESSAGE_TEXT_LIMIT, persistedValue, stripInlineMediaData } from './persistedValue';

export { persistedValue, stripInlineMediaData };

export const PERSISTED_THINKING_SUMMARY_LIMIT = 50_000;

const MAX_STEERS = 32;
const MAX_PLAN_STEPS = 50;
const MAX_INTERRUPTION_LENGTH = 40;
const ATTACHMENT_ERRORS: readonly unknown[] = ['ATTACHMENT_UNSUPPORTED', 'ATTACHMENT_UNREADABLE'];

/**
 * Works by recursion: a list is joined with line breaks, and a record gives its `text` or else its
 * `content`. For [{ text: 'a' }, { image: 1 }, 'b'] the middle item yields '' and is filtered out,
 * so a and b end up on two lines without a gap.
 */
function plainText(content: unknown): string {
  if (typeof content === 'string') return stripInlineMediaData(content);
  if (Array.isArray(content)) return content.map(plainText).filter(Boolean).join('\n');
  if (!isRecord(content)) return '';
  return plainText(typeof content.text === 'string' ? content.text : content.content);
}

/**
 * Negative numbers become 0. NaN, infinity and other types become undefined, which
 * withoutUndefined drops later.
 */
const positiveNumber = (value: unknown) =>
  typeof value === 'number' && Number.isFinite(value) ? Math.max(0, value) : undefined;

const firstItems = (value: unknown, count: number) =>
  Array.isArray(value) && value.length ? persistedValue(value.slice(0, count)) : undefined;

/**
 * Gives undefined instead of an empty record, so that callers can leave out the whole field.
 */
function withoutUndefined(fields: Fields): Fields | undefined {
  const entries = Object.entries(fields).filter(([, value]) => value !== undefined);
  return entries.length ? Object.fromEntries(entries) : undefined;
}

function thinkingOf(extras: Fields): Fields {
  const summary = extras.thinking_summary;
  if (typeof summary !== 'string') return {};
  // Measured before the cut: a summary of 50,001 characters loses one and gets the mark. A mark
  // from earlier stays even on a short text, because its rest is still missing.
  const isCut = summary.length > PERSISTED_THINKING_SUMMARY_LIMIT;
  return {
    thinking_summary: summary.slice(0, PERSISTED_THINKING_SUMMARY_LIMIT),
    thinking_summary_truncated: isCut || extras.thinking_summary_truncated === true || undefined,
    thinking_duration: positiveNumber(extras.thinking_duration),
  };
}

function replyExtras(extras: Fields): Fields {
  const { interrupted } = extras;
  return {
    steers: firstItems(extras.steers, MAX_STEERS),
    plan: firstItems(extras.plan, MAX_PLAN_STEPS),
    turn_duration: positiveNumber(extras.turn_duration),
    interrupted:
      typeof interrupted === 'string' && interrupted
        ? interrupted.slice(0, MAX_INTERRUPTION_LENGTH)
        : undefined,
    ...thinkingOf(extras),
  };
}

/** Includes the sender: without it, a friend's message would look like the user's own. */
function metadataOf({ metadata, additional_kwargs }: Fields): Fields | undefined {
  const sender = fields(metadata)?.sender ?? fields(additional_kwargs)?.sender;
  // `sender` comes after the spread, so the cleaned copy replaces a sender that botMessageMetadata
  // may return.
  return withoutUndefined({
    ...botMessageMetadata({ metadata, additional_kwargs }),
    sender: isRecord(sender) ? persistedValue(sender) : undefined,
  });
}

function basicFields(message: Fields) {
  // Without a database id this is '', and the spread below then adds no `db_id` at all.
  const databaseId = String(message.db_id ?? '');
  return {
    id: String(message.id ?? ''),
    ...(databaseId && { db_id: databaseId }),
    is_user: Boolean(message.is_user),
    ...withoutUndefined({
      type: message.type,
      timestamp: message.timestamp,
      // Offline copies need this field, or the user's ratings would disappear.
      feedback: message.feedback ?? undefined,
      tool_results: sanitizePersistedTools(message.tool_results),
    }),
  };
}

/** The newest messages for the snapshot of the query cache: only text and what is drawn beside it. */
export function sanitizePersistedMessageHistory(messages: unknown): HistoryMessage[] {
  if (!Array.isArray(messages)) return [];
  // Cuts before it filters, so entries that aren't records count towards the page and the result
  // can be shorter. The newest messages must be at the end of the list.
  return messages
    .slice(-HISTORY_PAGE_SIZE)
    .filter(isRecord)
    .map((message) => {
      const extras = isRecord(message.additional_kwargs) ? message.additional_kwargs : {};
      const metadata = metadataOf(message);
      const storedExtras = withoutUndefined({
        turn_cost: extras.turn_cost ?? undefined,
        ...(ATTACHMENT_ERRORS.includes(extras.error_code) && {
          delivery_error: 'reply',
          error_code: extras.error_code,
        }),
        ...(!message.is_user && replyExtras(extras)),
      });
      // Media data are replaced before the text is cut, so a long data: URI doesn't use up the
      // space of the words after it.
      return {
        ...basicFields(message),
        content: plainText(message.content).slice(0, PERSISTED_MESSAGE_TEXT_LIMIT),
        ...(metadata && { metadata }),
        ...(storedExtras && { additional_kwargs: storedExtras }),
      };
    });
}

/** For the file of a chat, which is read without a network. */
export function sanitizeCompleteMessageHistory(messages: unknown): HistoryMessage[] {
  if (!Array.isArray(messages)) return [];
  return messages.filter(isRecord).map((message) => {
    const metadata = persistedValue(metadataOf(message));
    // This general copy cuts each string at 48,000 characters and sets no mark. For the thinking
    // summary, boundedThinking overrides it below with up to 50,000 characters and the mark.
    const extras = persistedValue(message.additional_kwargs);
    return {
      ...basicFields(message),
      content: persistedValue(message.content),
      ...(isRecord(metadata) && { metadata }),
      ...(isRecord(extras) && {
        additional_kwargs: { ...extras, ...boundedThinking(message.additional_kwargs) },
      }),
    };
  });
}

/**
 * Needs the original extras, since the copied summary may already be shorter. The duration isn't
 * returned, because the general copy handles it with the other extras.
 */
function boundedThinking(extras: unknown): Fields {
  if (!isRecord(extras) || typeof extras.thinking_summary !== 'string') return {};
  const { thinking_summary, thinking_summary_truncated } = thinkingOf(extras);
  return { thinking_summary, ...(thinking_summary_truncated === true && { thinking_summary_truncated }) };
}
