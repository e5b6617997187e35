import { replaceEqualDeep } from '@tanstack/react-query';
import { notBeforeTimestamp } from '@/cache/messages/transcriptOrder';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isBotChat } from '@/chat/state/conversationKind';
import { isEmptyReplyPlaceholder, settleAssistantBubble } from '@/chat/state/replyRows';
import { changeRow, changeRows, rowById } from '@/chat/state/rowChanges';
import { type BotSender, joinRun } from '@/chat/state/run';
import { keepRowKey } from '@/chat/transcript/displayItems';
import { type EventOf, eventText, type StreamEvent } from '@/conversations/reply/streamEvents';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { nextId } from '@/conversations/transcript/localIds';
import { botMessageMetadata } from '@/conversations/transcript/messageMetadata';
import { adoptBotMessageId } from '@/conversations/transcript/transcriptMerge';
import { isRecord } from '@/lib/isRecord';
import { fields, id as readId, record, text } from '@/lib/readers';

type Metadata = ChatRow['metadata'];
type Message = EventOf<'message' | 'message_replace'>;

const senderFields = record({ bot_id: readId }, { name: text, color: text, shape: text, expression: text });

export function botSender(value: unknown): BotSender | undefined {
  const values = fields(value);
  const sender = senderFields({ ...values, bot_id: values?.bot_id ?? values?.id });
  if (!sender) return undefined;
  const { bot_id, name, color, shape, expression } = sender;
  return {
    kind: 'bot',
    bot_id,
    name: name ?? '',
    ...(color && { color }),
    ...(shape && { shape }),
    ...(expression && { expression }),
  };
}

const metadataOf = ({ metadata }: StreamEvent): Metadata => botMessageMetadata({ metadata });

const timeForNewRow = (chat: OpenChat) =>
  notBeforeTimestamp(new Date().toISOString(), chat.chatRows.get().findLast(({ at }) => at)?.at ?? '');

/**
 * Repeated metadata leaves the row unchanged: a change would render it at once, instead of with the next
 * batch of text.
 */
function addMetadata(chat: OpenChat, id: string, metadata: Metadata) {
  const known = rowById(chat.chatRows.get(), id)?.metadata;
  const next = replaceEqualDeep(known, { ...known, ...metadata });
  if (next !== known) changeRow(chat, id, (row) => ({ ...row, metadata: next }));
}

/** A message between replies, for example that a bot hands over to another one or asks the owner something. */
function isNotice(event: StreamEvent): event is Message {
  if (event.type !== 'message' && event.type !== 'message_replace') return false;
  const { notice, ask_owner, browser_teach } = event.metadata ?? {};
  return Boolean(notice || (event.standalone && (ask_owner || browser_teach)));
}

/** A notice without an id may arrive twice, so its id is made from its content and turn. */
function noticeId(event: Message, turnId: string | undefined): string {
  const { notice, ask_owner } = event.metadata ?? {};
  const [about, question] = [notice, ask_owner].map((value) => (isRecord(value) ? value : {}));
  const chainId = 'chain_id' in event ? event.chain_id : undefined;
  const eventId = 'id' in event ? event.id : undefined;
  const parts = [chainId ?? turnId, about?.from_bot_id, about?.to_bot_id, about?.note ?? question?.question];
  return event.message_id ?? eventId ?? `bot-message:${parts.map((part) => part ?? '').join(':')}`;
}

function showNotice(chat: OpenChat, replyRowId: string, event: Message) {
  // The assistant hands over to a bot, which ends its own reply.
  if (event.metadata?.notice && !chat.run.get().bot && !isBotChat(chat.record.get())) {
    joinRun(chat, replyRowId, { ended: true });
    changeRow(chat, replyRowId, settleAssistantBubble);
  }
  const id = noticeId(event, chat.run.get().bot ? replyRowId : undefined);
  const notice: ChatRow = { id, role: 'assistant', text: eventText(event), metadata: metadataOf(event) };
  const at = timeForNewRow(chat);
  changeRows(chat, (rows) =>
    rowById(rows, id)
      ? rows.map((row) => (row.id === id ? { ...row, ...notice } : row))
      : [...rows, { ...notice, at }],
  );
}

/** Every turn after the first has a row of its own, and so has a bot that takes over from the assistant. */
function rowOfNextTurn(chat: OpenChat, replyRowId: string, event: EventOf<'bot_turn_start'>): string {
  const { bot } = chat.run.get();
  if (bot) return bot.ended ? nextId('bot') : replyRowId;
  const reply = rowById(chat.chatRows.get(), replyRowId);
  const takesOver = event.trigger === 'handoff' && !isBotChat(chat.record.get());
  return takesOver && reply && !isEmptyReplyPlaceholder(reply) ? nextId('bot') : replyRowId;
}

function startTurn(chat: OpenChat, replyRowId: string, event: EventOf<'bot_turn_start'>) {
  const id = rowOfNextTurn(chat, replyRowId, event);
  const sender = botSender(event.bot);
  if (id !== replyRowId && !chat.run.get().bot) changeRow(chat, replyRowId, settleAssistantBubble);
  joinRun(chat, id, { sender, ended: false });
  if (rowById(chat.chatRows.get(), id)) return addMetadata(chat, id, { sender });
  const row: ChatRow = {
    id,
    role: 'assistant',
    text: '',
    at: timeForNewRow(chat),
    pending: true,
    thinkingRunning: true,
    metadata: { sender },
  };
  changeRows(chat, (rows) => [...rows, row]);
}

function endTurn(chat: OpenChat, replyRowId: string, event: EventOf<'bot_turn_end'>) {
  const { bot } = chat.run.get();
  if (bot) changeRow(chat, replyRowId, settleAssistantBubble);
  const next = chat.record.get()?.bots?.find(({ id }) => id === event.next_bot_id);
  joinRun(chat, replyRowId, { ...bot, ended: true, next: next?.name ?? undefined });
  void queryClient.invalidateQueries({ queryKey: ['bots'] });
  void queryClient.invalidateQueries({ queryKey: ['threads'] });
}

function savedIdOf(event: StreamEvent): string | null {
  if (event.type === 'ai_message_id' && event.id) return event.id;
  if (event.ai_message_id) return event.ai_message_id;
  return event.type === 'message' || event.type === 'message_replace' ? (event.message_id ?? null) : null;
}

function adoptSavedId(chat: OpenChat, from: string, to: string) {
  if (rowById(chat.chatRows.get(), from)) keepRowKey(from, to);
  const at = timeForNewRow(chat);
  changeRows(chat, (rows) =>
    rowById(rows, from) || rowById(rows, to)
      ? adoptBotMessageId(rows, from, to)
      : [...rows, { id: to, role: 'assistant', text: '', at, pending: true }],
  );
}

const isBotEvent = (chat: OpenChat, event: StreamEvent) =>
  chat.run.get().bot !== null ||
  event.type === 'bot_turn_start' ||
  Boolean(event.metadata?.sender || event.metadata?.notice) ||
  isBotChat(chat.record.get());

/** Returns the id of the row to which the event has yet to be applied, or null if nothing is left to do. */
export function followBotTurn(chat: OpenChat, replyRowId: string, event: StreamEvent): string | null {
  if (!isBotEvent(chat, event)) return replyRowId;
  if (event.type === 'bot_turn_start' || event.type === 'bot_turn_end' || isNotice(event)) {
    if (event.type === 'bot_turn_start') startTurn(chat, replyRowId, event);
    else if (event.type === 'bot_turn_end') endTurn(chat, replyRowId, event);
    else showNotice(chat, replyRowId, event);
    return null;
  }

  const { bot } = chat.run.get();
  const id = savedIdOf(event) ?? replyRowId;
  if (id !== replyRowId) adoptSavedId(chat, replyRowId, id);
  const sender = botSender(event.metadata?.sender) ?? bot?.sender;
  const isSameBot = bot && sender?.bot_id === bot.sender?.bot_id;
  joinRun(chat, id, isSameBot ? bot : { ended: false, ...bot, sender });
  if (event.metadata || (sender && !isSameBot)) {
    addMetadata(chat, id, { ...metadataOf(event), ...(sender && { sender }) });
  }
  return event.type === 'ai_message_id' ? null : id;
}
