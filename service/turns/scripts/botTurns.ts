/*
 * Plays a turn in which several bots answer one after the other. A bot that hands over has its
 * text saved as a message of its own; then the turn's state is emptied for the next one, with a
 * notice in between. The last bot's text stays in the state, from which the turn makes the reply.
 * A conversation without bots gets no text at all.
 */
import { randomUUID } from 'node:crypto';
import { addMessage } from '../../chats/messages';
import type { Bot, Conversation, Message } from '../../chats/state';
import type { Fields } from '../../core/http';
import { serverTime } from '../../core/time';
import type { Scene, Script } from './scene';

/** The bots that answer in a chat instead of the assistant, in order. */
export const botsOf = ({ kind, bot, bots = [] }: Conversation): readonly Bot[] =>
  kind === 'bot_group' ? bots : bot ? [bot] : [];

const senderOf = ({ id, name, color, shape }: Bot) => ({ kind: 'bot', bot_id: id, name, color, shape });

/** Saves a bot's message before the turn ends: only the last bot's becomes the reply. */
function keep({ turn, service }: Scene, given: Partial<Message>) {
  // `given` comes last, so its fields replace these defaults.
  addMessage(service.state.chats, turn.conversation, {
    content: '',
    is_user: false,
    timestamp: serverTime(),
    ...given,
  });
  service.changed();
}

/**
 * The stored message and the event share one id, so a client that loads the chat later finds the
 * same message.
 */
export function standAlone(scene: Scene, metadata: Fields, content = '') {
  const id = randomUUID();
  keep(scene, { id, metadata, content });
  scene.turn.emit({ type: 'message', message_id: id, content, standalone: true, metadata });
}

export const botTurns: Script = async (scene) => {
  const { turn, say, pause, prompt } = scene;
  const bots = botsOf(turn.conversation);
  for (const [place, bot] of bots.entries()) {
    const sender = senderOf(bot);
    const next = bots[place + 1];
    // `place` is 0 for the first bot, which answers the user; the others are started by a handoff.
    turn.emit({ type: 'bot_turn_start', bot, trigger: place ? 'handoff' : 'message' });
    // Later bots need a new id, since the previous one was cleared at the handoff.
    if (place) turn.emit({ type: 'ai_message_id', id: randomUUID() });
    turn.state.metadata = { ...turn.state.metadata, sender };
    await say(place ? 'Then I look after the rest.' : `You asked: ${prompt}\n\nThat is something for me.`);
    turn.emit({ type: 'bot_turn_end', next_bot_id: next?.id });
    if (!next) return;

    // Has to read the id, text and start time before they are reset below.
    keep(scene, {
      id: turn.state.ai_message_id ?? undefined,
      content: turn.state.partial_content,
      timestamp: serverTime(turn.state.started_at),
      metadata: { sender, turn_root_client_message_id: turn.state.root_user_message_id },
    });
    // Otherwise the next bot's words would be added to this bot's text, which is saved already.
    turn.state.partial_content = '';
    turn.state.ai_message_id = null;
    const notice = { kind: 'handoff', from_bot_id: bot.id, to_bot_id: next.id, note: 'the rest' };
    standAlone(scene, { notice });
    // Clients that connect now see the next bot as the author.
    turn.state.metadata = { ...turn.state.metadata, sender: senderOf(next) };
    turn.state.started_at = Date.now();
    await pause(300);
    // The next message is sorted after the notice.
    turn.state.started_at = Date.now();
  }
};
