import type { HistoryMessage } from '@/cache/messages/historyPages';
import { type ReplyFailure, replyFailure } from '@/conversations/reply/replyFailure';
import { normalizeSteers } from '@/conversations/reply/steerPoints';
import { planItem } from '@/conversations/reply/streamEvents';
import { historyTools } from '@/conversations/reply/toolRows';
import { attachmentErrorKind } from '@/i18n/errorWording';
import { memoize } from '@/lib/memoize';
import { fields, id, list, nameText, oneOf, record, text } from '@/lib/readers';
import { turnCost } from '@/usage/credits/turnCost';
import type { ChatRow } from './chatRow';
import { contentText } from './contentText';
import { nextId } from './localIds';
import { attachmentsFromText, blocksFromContent, withoutFileNotes } from './messageBlocks';
import { botMessageMetadata, messageBadges } from './messageMetadata';
import { FAILURE_MARK, textWithoutMark, withoutStopMark } from './replyMarks';

/** Shorter texts may repeat themselves on purpose. */
const MIN_REPEATED_LENGTH = 30;
const SEPARATORS = ['\n\n', '\n', ' ', ''];

/** Some replies were saved with their text twice. */
export function dedupeRepeatedBody(body: string): string {
  for (const separator of SEPARATORS) {
    const half = (body.length - separator.length) / 2;
    if (!Number.isInteger(half) || half < MIN_REPEATED_LENGTH) continue;
    const first = body.slice(0, half);
    if (body === first + separator + first) return first;
  }
  return body;
}

const readPlan = list(planItem);
const readRating = oneOf('up', 'down');
const readPerson = record(
  { kind: oneOf('user'), user_id: id },
  { name: nameText, username: text, avatar: text },
);
const personOf = (source: unknown) => readPerson(fields(source)?.sender);

/** Returns undefined in chats with only one person. */
export function messageAuthor(
  message: Pick<HistoryMessage, 'metadata' | 'additional_kwargs'>,
): ChatRow['author'] {
  const sender = personOf(message.metadata) ?? personOf(message.additional_kwargs);
  if (!sender) return undefined;
  const { user_id, name, username, avatar } = sender;
  return { user_id, name: name ?? '', username, avatar: avatar ?? null };
}

function failureOf(message: HistoryMessage, body: string): ReplyFailure & Pick<ChatRow, 'errored'> {
  const extras = message.additional_kwargs ?? {};
  const hasFailed =
    extras.delivery_error === 'reply' ||
    attachmentErrorKind(extras) ||
    textWithoutMark(body, FAILURE_MARK) !== null;
  if (!hasFailed) return {};
  return { errored: true, ...replyFailure(extras) };
}

function replyFields(message: HistoryMessage, body: string): Partial<ChatRow> {
  const extras = message.additional_kwargs ?? {};
  const plan = readPlan(extras.plan);
  const uniqueBody = dedupeRepeatedBody(body);
  return {
    text: (textWithoutMark(uniqueBody, FAILURE_MARK) ?? uniqueBody).trimEnd(),
    thinking: text(extras.thinking_summary),
    thinkingDuration: extras.thinking_duration,
    thinkingTruncated: extras.thinking_summary_truncated === true,
    plan: plan?.length ? plan : undefined,
    turnDuration: typeof extras.turn_duration === 'number' ? extras.turn_duration : undefined,
    feedback: readRating(message.feedback),
    interrupted: extras.interrupted === 'server_restart' || extras.interrupted === 'superseded',
    steers: normalizeSteers(extras.steers),
    turnCost: turnCost(extras.turn_cost),
    tools: historyTools(message.tool_results),
    ...failureOf(message, body),
  };
}

/** The same message always gives the same row object, which then isn't rendered again. */
export const fromHistory = memoize((message: HistoryMessage): ChatRow => {
  const { content, is_user, timestamp } = message;
  const body = contentText(content);
  const common = {
    id: message.id === null || message.id === undefined ? nextId('h') : String(message.id),
    dbId: id(message.db_id),
    role: is_user ? ('user' as const) : ('assistant' as const),
    at: timestamp,
    persisted: true,
    thinkingRunning: false,
  };
  if (message.additional_kwargs?.imported_history === true) {
    return { ...common, importedHistory: true, text: body };
  }

  const author = messageAuthor(message);
  const blocks = blocksFromContent(content);
  const attachments = blocks.length ? blocks : attachmentsFromText(body);
  return {
    ...common,
    metadata: botMessageMetadata(message),
    attachments: attachments.length ? attachments : undefined,
    ...(is_user
      ? {
          // Older apps wrote notes about files into the text, but never in chats with several people: there,
          // somebody wrote such text.
          text: author ? body.trim() : withoutFileNotes(body),
          author,
          ...messageBadges(message.additional_kwargs),
        }
      : replyFields(message, body)),
  };
});

/** Steps, and tags such as `<sources>…</sources>`. */
const INVISIBLE_PARTS = /\[TOOL_MARKER:[^[\]]+\]|<(sources|qelsearch|suggestions)>(?:(?!<\1>).)*?<\/\1>/gs;
const OPENING_TAG = /<(?:sources|suggestions|qel[a-z]+)>/g;

/** Text after a tag without an end, such as `<sources>`, doesn't count: the tag is still being written. */
function hasVisibleText(reply: string): boolean {
  const visible = reply.replace(INVISIBLE_PARTS, '');
  for (const { 0: tag, index } of visible.matchAll(OPENING_TAG)) {
    if (!visible.includes(tag.replace('<', '</'), index)) return visible.slice(0, index).trim() !== '';
  }
  return visible.trim() !== '';
}

/** An interrupted, failed or stopped reply is final, even if more of it was shown while it was streamed. */
export const isCutShort = ({ text = '', interrupted, errored }: ChatRow): boolean =>
  interrupted === true || errored === true || withoutStopMark(text) !== text;

/** Whether a saved reply is finished. One with only steps or sources may still be running. */
export const isPersistedTerminalAssistant = memoize(
  (row: ChatRow): boolean =>
    row.role === 'assistant' &&
    row.persisted === true &&
    (row.importedHistory === true || row.errored === true || hasVisibleText(row.text ?? '')),
);
