/*
 * Handles messages that arrive while a reply is running. A message is saved and announced, then
 * either applied at once or kept by its id in the turn's held set. It leaves that set when it is
 * released, withdrawn or returned at the end of the reply. The set decides whether a message still
 * waits; the receipt in its metadata records the outcome for readers.
 */
import { audienceOf } from '../chats/access';
import { addMessage, textOfContent } from '../chats/messages';
import type { Message } from '../chats/state';
import type { Service } from '../core/service';
import type { Turn } from './turn';

type Receipt = {
  accepted: true;
  delivery: 'steered' | 'held' | 'returned';
  session_id: string;
  created_at: number;
};

const messageOf = (turn: Turn, id: string) => turn.conversation.messages.find((one) => one.id === id);

/**
 * Builds new objects instead of changing the receipt in place, so the receipt that steer returned
 * keeps its first delivery. A message without a receipt gets one that holds just the delivery.
 */
const setDelivery = (message: Message, delivery: Receipt['delivery']) => {
  const receipt = message.metadata.steer_receipt;
  message.metadata = { ...message.metadata, steer_receipt: { ...Object(receipt), delivery } };
};

/** Adds a message to a running reply, or queues it if the reply holds messages back. */
export function steer(
  service: Service,
  turn: Turn,
  given: Pick<Message, 'id' | 'content' | 'metadata' | 'additional_kwargs'>,
): Receipt {
  const receipt: Receipt = {
    accepted: true,
    delivery: turn.holdsSteers ? 'held' : 'steered',
    session_id: turn.state.session_id,
    created_at: Date.now(),
  };
  const message = addMessage(service.state.chats, turn.conversation, {
    ...given,
    is_user: true,
    metadata: { ...given.metadata, steer_receipt: receipt },
  });
  // Comes before steer_applied, which names the message by id alone.
  turn.announce(message);
  if (turn.holdsSteers) turn.held.add(message.id);
  else takeIn(turn, message.id);
  return receipt;
}

function takeIn(turn: Turn, id: string) {
  // The offset is the length of the text so far: after "Hello" it is 5.
  turn.emit({ type: 'steer_applied', client_message_id: id, text_offset: turn.state.partial_content.length });
}

/** False when the message isn't waiting any more. */
export function releaseHeld(turn: Turn, id: string): boolean {
  const message = messageOf(turn, id);
  // Deleting succeeds once per held id, so a second release, or one after a withdrawal, returns
  // false and emits nothing.
  if (!turn.held.delete(id) || !message) return false;
  setDelivery(message, 'steered');
  takeIn(turn, id);
  return true;
}

export function withdrawHeld({ feed }: Service, turn: Turn, id: string): boolean {
  const message = messageOf(turn, id);
  if (!turn.held.delete(id) || !message) return false;
  const { conversation } = turn;
  conversation.messages = conversation.messages.filter((one) => one !== message);
  feed.send(audienceOf(conversation), {
    type: 'user_message_withdrawn',
    conversation_id: conversation.id,
    message: { id, text: textOfContent(message.content) },
  });
  return true;
}

/** Returns the messages that an ending reply hasn't read. */
export function returnHeldSteers(turn: Turn) {
  // Ids whose message is no longer in the conversation are dropped.
  const messages = [...turn.held].flatMap((id) => messageOf(turn, id) ?? []);
  turn.held.clear();
  if (!messages.length) return;
  for (const message of messages) setDelivery(message, 'returned');
  // Unanswered messages are moved behind the reply.
  const { conversation } = turn;
  // Both groups keep their order: question, held message, reply becomes question, reply, held
  // message.
  const others = conversation.messages.filter((one) => !messages.includes(one));
  conversation.messages = [...others, ...messages];
  turn.emit({
    type: 'steer_returned',
    client_message_ids: messages.map((one) => one.id),
    stopped: turn.state.is_cancelled,
    texts: Object.fromEntries(messages.map((one) => [one.id, textOfContent(one.content)])),
  });
}
