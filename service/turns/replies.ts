/*
 * Runs the replies of all conversations, one current turn for each, and saves what they wrote.
 * start and write create a turn and hand it to play, which lets a script write and then ends in
 * complete or, on failure, in a saved error. Stopping goes another way: stop aborts the turn and
 * saves it itself, and play just leaves when the abort reaches it. The speed and the map of
 * running turns are shared by all of them and live in memory.
 */
import { randomUUID } from 'node:crypto';
import { addMessage, textOfContent } from '../chats/messages';
import type { Conversation, Message } from '../chats/state';
import { markUnread } from '../chats/unread';
import { chosenComputer } from '../computers/chosenComputer';
import { isRecord } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { ownKeyModel } from '../models/keyRules';
import { mayReply } from '../usage/credits';
import { charge, replyCost } from '../usage/replyCost';
import { nameConversation } from './nameConversation';
import { NORMAL_SPEED, replyWriter } from './replyWriter';
import { scriptFor } from './scripts';
import { botsOf, botTurns } from './scripts/botTurns';
import { answerLate } from './scripts/plain';
import { ReplyFailure, type Script } from './scripts/scene';
import { returnHeldSteers } from './steering';
import { createTurn, type Origin, Stopped, type Turn } from './turn';

/**
 * Matches one quoted message at the very start, with the white space behind it. The s flag lets
 * the quote span lines, so "<qelreply>a, b</qelreply> Yes" leaves "Yes" however the quote is
 * broken up.
 */
const QUOTE = /^<qelreply>.*?<\/qelreply>\s*/s;

/** Replies run as jobs of the service: they continue without listeners, until they end or are stopped. */
export function createReplies(service: () => Service) {
  // Keyed by conversation id. A turn stays here from its start until close or drop removes it, or
  // a newer turn takes its place.
  const running = new Map<string, Turn>();
  let speed = NORMAL_SPEED;

  // Stores the reply as far as it got, for finished, failed and stopped turns alike. Steps still
  // running are stored as cancelled, since nothing will end them later. The fields of end are
  // spread last and so win over the usual ones.
  const save = (turn: Turn, end: Partial<Message['additional_kwargs']>, closing = '') => {
    const { state, conversation } = turn;
    // The closing words follow after a blank line. If nothing was written yet, they are the whole
    // content.
    const content = [state.partial_content, closing].filter(Boolean).join('\n\n');
    const message = addMessage(service().state.chats, conversation, {
      id: state.ai_message_id ?? randomUUID(),
      is_user: false,
      // Replies are dated by their start; the duration is stored separately.
      timestamp: serverTime(state.started_at),
      content,
      tool_results: state.tool_calls.map((step) =>
        step.status === 'running' ? { ...step, status: 'cancelled' as const } : step,
      ),
      metadata: { ...state.metadata, turn_root_client_message_id: state.root_user_message_id },
      additional_kwargs: {
        thinking_summary: state.thinking_summary,
        thinking_duration: state.thinking_duration,
        turn_duration: secondsOf(turn),
        ...(state.plan.length > 0 && { plan: state.plan }),
        ...(state.steers.length > 0 && { steers: state.steers }),
        ...(state.turn_cost !== null && { turn_cost: state.turn_cost }),
        ...end,
      },
    });
    conversation.lastAt = serverTime();
    markUnread(service().state, conversation, message);
    service().changed();
  };

  // Null means that the conversation's model doesn't run on a key of the owner's; the credit check
  // and the cost depend on this.
  const ownModelOf = ({ conversation }: Turn) =>
    ownKeyModel(service().state, conversation.model, conversation.ownerId);

  // Called by a timer early in the reply and again at its end. nameConversation returns null once
  // a title exists, so the second call then sends nothing.
  const nameTurn = (turn: Turn) => {
    const title = nameConversation(service(), turn.conversation);
    if (title) turn.emit({ type: 'title', content: title });
  };

  const close = (turn: Turn) => {
    turn.closing = true;
    returnHeldSteers(turn);
    // write can put a newer turn under the same conversation id without stopping the older one.
    // Deleting without this comparison would make the newer reply unfindable when the older one
    // closes.
    if (running.get(turn.conversation.id) === turn) running.delete(turn.conversation.id);
  };

  // The order matters: the cost is emitted before the reply is saved with it, the chat is named
  // before the charge records its title, and "done" comes last, so that whoever hears it finds the
  // saved message.
  const complete = async (turn: Turn, writer: ReturnType<typeof replyWriter>) => {
    const { state } = turn;
    const onOwnKey = ownModelOf(turn) !== null;
    const cost = replyCost(service().state, state, onOwnKey);
    turn.emit({ type: 'turn_cost', ...cost });
    nameTurn(turn);
    const { title } = turn.conversation;
    // Credits are counted in fractions of a unit: 150 at a unit of 100 charges 1.5.
    charge(service().state, turn.payerId, 'chat', title, Number(cost.credits) / Number(cost.unit));
    // Set before the pause and not just in close, so that the turn already counts as closing
    // during that wait.
    turn.closing = true;
    await writer.pause(200);
    turn.emit({
      type: 'message_replace',
      final: true,
      content: state.partial_content,
      steers: state.steers,
      turn_duration: secondsOf(turn),
    });
    save(turn, {});
    close(turn);
    turn.finish({ type: 'done' });
  };

  // Conversations with bots have a script of their own, whatever the prompt says.
  const usualScript = ({ conversation }: Turn, prompt: string) =>
    botsOf(conversation).length ? botTurns : scriptFor(prompt);

  /** Returns whether the reply was finished. */
  const play = async (
    turn: Turn,
    prompt: string,
    script = usualScript(turn, prompt),
    id: string = randomUUID(),
  ) => {
    // Passes a function instead of the number, so that setSpeed also affects replies already
    // running.
    const writer = replyWriter(turn, () => speed);
    // Names the chat while the reply is still being written: after 1000 ms at normal speed, 500 ms
    // at twice that speed.
    const naming = setTimeout(() => nameTurn(turn), (1000 * NORMAL_SPEED) / speed);
    try {
      // The id goes out before anything can fail, so an error is saved under the id that listeners
      // already know.
      turn.emit({ type: 'ai_message_id', id });
      if (turn.localDevice && !chosenComputer(service().state, turn)) {
        turn.emit({ type: 'model_status', phase: 'loading', run_location: 'cloud' });
      }
      const ownModel = ownModelOf(turn);
      // Credits are needed only when no key of the owner's is used. Throwing here takes the same
      // path as a script that fails, so the user gets a saved message with an error code.
      if (!ownModel && !mayReply(service().state, turn.payerId)) {
        throw new ReplyFailure('INSUFFICIENT_BALANCE');
      }
      if (ownModel === '') throw new ReplyFailure('MODEL_KEY_NOT_FOUND');
      if (ownModel) await writer.say(`This is ${ownModel}, on a key of your own.\n\n`);
      // The script sees what the user typed, without the quoted message in front.
      const said = prompt.replace(QUOTE, '');
      const scene = { ...writer, turn, prompt: said, service: service() };
      await script(scene);
      await answerLate(scene);
      await complete(turn, writer);
      return true;
    } catch (error) {
      // Whoever stopped the turn has already finished it, so saving or closing again would leave a
      // second result.
      if (error instanceof Stopped) return false;
      // A ReplyFailure is an expected outcome with a code of its own. Other errors are logged, and
      // the user sees just INTERNAL.
      if (!(error instanceof ReplyFailure)) console.error('A reply failed:', error);
      const code = error instanceof ReplyFailure ? error.code : 'INTERNAL';
      save(turn, { delivery_error: 'reply', error_code: code });
      close(turn);
      turn.finish({ type: 'error', code });
      return false;
    } finally {
      // Also runs after a failure or a stop; otherwise the timer could still name the chat after
      // its turn has ended.
      clearTimeout(naming);
    }
  };

  const stop = (turn: Turn, end: Partial<Message['additional_kwargs']>, closing?: string) => {
    // A reply stopped before its first event still needs an id to be saved.
    if (!turn.state.ai_message_id) turn.emit({ type: 'ai_message_id', id: randomUUID() });
    // Aborts the writer's current pause. The rejection reaches play only after this function has
    // run to its end, so the partial reply is saved before play returns.
    turn.stop();
    save(turn, end, closing);
    close(turn);
    turn.finish({ type: 'cancelled' });
  };

  return {
    of: (conversationId: string) => running.get(conversationId),
    isRunning: (conversationId: string) => running.has(conversationId),
    // A copy, so a caller can stop turns while going through the list.
    all: () => [...running.values()],

    /** Saves a user's message and starts the reply, which ends an older reply in the chat. */
    start(
      conversation: Conversation,
      given: Pick<Message, 'content'> & Partial<Message>,
      origin?: Origin,
    ): Turn {
      const older = running.get(conversation.id);
      // Comes first, so that the unfinished reply is saved before the new message is added and its
      // entry is gone from running before the new turn is set.
      if (older) stop(older, { interrupted: 'superseded' });
      const message = addMessage(service().state.chats, conversation, { ...given, is_user: true });
      // Runs after the older reply was saved, so a question left open by that reply is found as
      // well.
      answerOpenQuestion(conversation, textOfContent(message.content));
      service().routines.answer(conversation);
      const turn = createTurn(service().feed, conversation, message, origin);
      running.set(conversation.id, turn);
      turn.announce(message);
      turn.started();
      // Later, so that the caller can listen before the first event.
      setImmediate(() => play(turn, textOfContent(message.content)));
      return turn;
    },

    /** Writes a message live that answers no question, such as a routine's result. */
    write(conversation: Conversation, { id, metadata }: Pick<Message, 'id' | 'metadata'>, script: Script) {
      // The app doesn't show a message that only asks to continue.
      const root = addMessage(service().state.chats, conversation, {
        is_user: true,
        content: '',
        metadata: { continue_reply: true },
      });
      const turn = createTurn(service().feed, conversation, root);
      // save spreads this metadata into the stored message, which is how a routine's result keeps
      // what the caller gave it.
      Object.assign(turn.state.metadata, metadata);
      running.set(conversation.id, turn);
      turn.started();
      // Unlike start, gives the caller a promise that tells whether the reply was finished. The
      // prompt is empty because the script is given.
      return play(turn, '', script, id);
    },

    // The closing words become part of the stored content, below the text written so far.
    cancel: (turn: Turn) => stop(turn, {}, '*[User stopped]*'),

    /** Ends the reply of a deleted conversation. */
    drop(conversationId: string) {
      // Saves nothing, unlike stop, because the conversation that would hold the message is
      // deleted. play ends quietly through Stopped.
      const turn = running.get(conversationId);
      running.delete(conversationId);
      turn?.stop();
      turn?.finish({ type: 'cancelled' });
    },

    stopAll() {
      for (const turn of [...running.values()]) stop(turn, { interrupted: 'server_restart' });
    },

    setSpeed(charactersPerSecond: number) {
      speed = charactersPerSecond;
    },
  };
}

/** The next message answers a question that the last reply left open. */
function answerOpenQuestion({ messages }: Conversation, answer: string) {
  // Looks at the last reply alone; a question left open further back stays as it is. If that reply
  // has several open questions, each gets the same answer.
  const reply = messages.findLast((message) => !message.is_user);
  for (const step of reply?.tool_results ?? []) {
    if (isRecord(step.output) && step.output.status === 'shown' && step.name === 'ask_user_question') {
      step.output = { ...step.output, status: 'answered', by: 'message', answer };
    }
  }
}

/**
 * Rounds up, so 1.2 seconds count as 2.
 */
const secondsOf = ({ state }: Turn) => Math.ceil((Date.now() - state.started_at) / 1000);

export type Replies = ReturnType<typeof createReplies>;
