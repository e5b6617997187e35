import { isRecord } from '@/lib/isRecord';

type Fields = Readonly<Record<string, unknown>>;

export type MessageMetadata = {
  steer_receipt?: Fields;
  turn_root_client_message_id?: string;
  sender?: Fields & { kind: 'bot' };
  bot_turn?: unknown;
  notice?: Fields & { kind: 'handoff' };
  ask_owner?: unknown;
  browser_teach?: unknown;
  mention_bots?: readonly unknown[];
  continue_reply?: true;
  scheduled_task?: Fields;
  branched_from?: { conversation_id: string; title?: string };
  voice?: true;
  typed?: true;
};

const isBot = (value: unknown): value is Fields & { kind: 'bot' } => isRecord(value) && value.kind === 'bot';
const isHandoff = (value: unknown): value is Fields & { kind: 'handoff' } =>
  isRecord(value) && value.kind === 'handoff';

/** `metadata` takes precedence over `additional_kwargs`. Returns undefined if neither has a known field. */
export function botMessageMetadata(message: {
  additional_kwargs?: unknown;
  metadata?: unknown;
}): MessageMetadata | undefined {
  const all: Fields = {
    ...(isRecord(message.additional_kwargs) && message.additional_kwargs),
    ...(isRecord(message.metadata) && message.metadata),
  };
  const kept: MessageMetadata = {};
  if (isRecord(all.steer_receipt)) kept.steer_receipt = all.steer_receipt;
  if (typeof all.turn_root_client_message_id === 'string' && all.turn_root_client_message_id)
    kept.turn_root_client_message_id = all.turn_root_client_message_id;
  if (isBot(all.sender)) kept.sender = all.sender;
  if (all.bot_turn) kept.bot_turn = all.bot_turn;
  if (isHandoff(all.notice)) kept.notice = all.notice;
  if (all.ask_owner) kept.ask_owner = all.ask_owner;
  if (all.browser_teach) kept.browser_teach = all.browser_teach;
  if (Array.isArray(all.mention_bots)) kept.mention_bots = all.mention_bots;
  if (all.continue_reply === true) kept.continue_reply = true;
  if (isRecord(all.scheduled_task) && all.scheduled_task.task_id) kept.scheduled_task = all.scheduled_task;
  const origin = all.branched_from;
  if (isRecord(origin) && typeof origin.conversation_id === 'string' && origin.conversation_id) {
    kept.branched_from = {
      conversation_id: origin.conversation_id,
      ...(typeof origin.title === 'string' && { title: origin.title }),
    };
  }
  if (all.voice === true) {
    kept.voice = true;
    if (all.typed === true) kept.typed = true;
  }
  return Object.keys(kept).length ? kept : undefined;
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
