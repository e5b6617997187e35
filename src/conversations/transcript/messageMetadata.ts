import { isRecord } from '@/lib/isRecord';

type Fields = Readonly<Record<string, unknown>>;

export type MessageMetadata = {
  /** What the server did with a message that was sent during a reply. */
  steer_receipt?: Fields;
  /** The id of the message that started the turn. */
  turn_root_client_message_id?: string;
  /** Missing if the user or the app's own assistant wrote the message. */
  sender?: Fields & { kind: 'bot' };
  bot_turn?: unknown;
  /** One assistant has handed the chat over to another. */
  notice?: Fields & { kind: 'handoff' };
  /** An assistant asks the user who owns it a question. */
  ask_owner?: unknown;
  /** The message is about a task that the user demonstrates on the cloud computer. */
  browser_teach?: unknown;
  mention_bots?: readonly unknown[];
  /** The app wrote the message for the user, to tell the assistant that a hand-off is done. */
  continue_reply?: true;
  /** The routine that wrote the message. */
  scheduled_task?: Fields;
  /** The chat from which this one was continued. */
  branched_from?: { conversation_id: string; title?: string };
  /** The message belongs to a call. `typed`: it was written during the call. */
  voice?: true;
  typed?: true;
};

const isBot = (value: unknown): value is Fields & { kind: 'bot' } => isRecord(value) && value.kind === 'bot';
const isHandoff = (value: unknown): value is Fields & { kind: 'handoff' } =>
  isRecord(value) && value.kind === 'handoff';

/**
 * For all messages, not only those of bots. `metadata` takes precedence over `additional_kwargs`. Returns undefined
 * if neither has a known field.
 */
export function botMessageMetadata(message: {
  additional_kwargs?: unknown;
  metadata?: unknown;
}): MessageMetadata | undefined {
  const all: Fields = {
    ...(isRecord(message.additional_kwargs) && message.additional_kwargs),
    ...(isRecord(message.metadata) && message.metadata),
  };
  const known: MessageMetadata = {};
  if (isRecord(all.steer_receipt)) known.steer_receipt = all.steer_receipt;
  if (typeof all.turn_root_client_message_id === 'string' && all.turn_root_client_message_id)
    known.turn_root_client_message_id = all.turn_root_client_message_id;
  if (isBot(all.sender)) known.sender = all.sender;
  if (all.bot_turn) known.bot_turn = all.bot_turn;
  if (isHandoff(all.notice)) known.notice = all.notice;
  if (all.ask_owner) known.ask_owner = all.ask_owner;
  if (all.browser_teach) known.browser_teach = all.browser_teach;
  if (Array.isArray(all.mention_bots)) known.mention_bots = all.mention_bots;
  if (all.continue_reply === true) known.continue_reply = true;
  if (isRecord(all.scheduled_task) && all.scheduled_task.task_id) known.scheduled_task = all.scheduled_task;
  const origin = all.branched_from;
  if (isRecord(origin) && typeof origin.conversation_id === 'string' && origin.conversation_id) {
    known.branched_from = {
      conversation_id: origin.conversation_id,
      ...(typeof origin.title === 'string' && { title: origin.title }),
    };
  }
  if (all.voice === true) {
    known.voice = true;
    if (all.typed === true) known.typed = true;
  }
  return Object.keys(known).length ? known : undefined;
}

export type MessageBadges = {
  mentions?: readonly unknown[];
  mention_bots?: readonly unknown[];
  skill?: unknown;
  scenario?: 'image' | 'video';
};

export function messageBadges(extras: unknown): MessageBadges {
  if (!isRecord(extras)) return {};
  const { mentions, mention_bots, skill, scenario } = extras;
  return {
    ...(Array.isArray(mentions) && { mentions }),
    ...(Array.isArray(mention_bots) && { mention_bots }),
    ...(Boolean(skill) && { skill }),
    ...((scenario === 'image' || scenario === 'video') && { scenario }),
  };
}
