/*
 * Stores messages and prepares them for lists. Adding one advances a counter shared by all chats,
 * which supplies its stored id and keeps times in order, and moves the chat's last activity along.
 * Listing leaves the stored messages untouched and sends lighter copies, in which older or bulky
 * details are cut.
 */
import { randomUUID } from 'node:crypto';
import { isRecord } from '../core/http';
import { serverTime } from '../core/time';
import type { ChatsState, Conversation, Message, ToolStep } from './state';

const PREVIEW_LENGTH = 200;

/**
 * Content may be a text, a record with `text`, or a nested list of these. Parts without text are
 * dropped: `['a', { type: 'image' }, { text: 'b' }]` gives "a" and "b" on two lines.
 */
export function textOfContent(content: unknown): string {
  if (typeof content === 'string') return content;
  if (Array.isArray(content)) return content.map(textOfContent).filter(Boolean).join('\n');
  return isRecord(content) && typeof content.text === 'string' ? content.text : '';
}

export function addMessage(
  chats: ChatsState,
  conversation: Conversation,
  given: Pick<Message, 'is_user' | 'content'> & Partial<Message>,
): Message {
  // Advanced first, because both the id and the timestamp below use the new value.
  chats.storedMessages += 1;
  const message: Message = {
    id: randomUUID(),
    db_id: String(chats.storedMessages),
    // The microseconds keep messages of the same millisecond in order.
    timestamp: serverTime(Date.now(), chats.storedMessages),
    metadata: {},
    additional_kwargs: {},
    ...given,
  };
  conversation.messages.push(message);
  // Taken from the finished message: a given timestamp overrides the current one, so a copied
  // message brings its old time.
  conversation.lastAt = message.timestamp;
  return message;
}

export function previewOf(messages: readonly Message[]) {
  const last = messages.at(-1);
  return last ? textOfContent(last.content).slice(0, PREVIEW_LENGTH) : '';
}

/** Long results of steps, and those of older replies, are sent only when a step is opened. */
const DETAILS_LIMIT = 2000;
const WHOLE_MESSAGES = 5;
const THOUGHTS_OF_OLDER = 300;

function listedStep(step: ToolStep, isOld: boolean) {
  // Input and output are measured together, as JSON text.
  if (!isOld && JSON.stringify([step.input, step.output]).length <= DETAILS_LIMIT) return step;
  const { input: _input, output: _output, ...kept } = step;
  return { ...kept, detailsOmitted: true, detailsDeferred: true };
}

function listedThoughts(thoughts: unknown, isOld: boolean) {
  // An empty result leaves the full summary in place when it is spread over the extras.
  if (!isOld || typeof thoughts !== 'string' || thoughts.length <= THOUGHTS_OF_OLDER) return {};
  return { thinking_summary: thoughts.slice(0, THOUGHTS_OF_OLDER), thinking_summary_truncated: true };
}

/**
 * Expects the reader's whole list with the range apart, not a page already cut out, because age is
 * counted from the end of the list.
 */
export function listedMessages(
  messages: readonly Message[],
  [start, end]: readonly [number, number],
  accountId: string,
) {
  // Ratings of other people are held back; the reader's own is sent as `feedback`.
  return messages.slice(start, end).map(({ ratings, ...message }, index) => {
    // With 12 messages, indexes 0 to 6 are old and 7 to 11 are whole, on whichever page they
    // appear.
    const isOld = start + index < messages.length - WHOLE_MESSAGES;
    const { additional_kwargs: extras, tool_results: steps } = message;
    return {
      ...message,
      type: message.is_user ? 'human' : 'ai',
      feedback: ratings?.find((one) => one.accountId === accountId)?.rating,
      additional_kwargs: { ...extras, ...listedThoughts(extras.thinking_summary, isOld) },
      ...(steps && { tool_results: steps.map((step) => listedStep(step, isOld)) }),
    };
  });
}
