/*
 * Carries one utterance through its answer to the saved messages. A script speaks, which sends
 * text and sound piece by piece and collects what was said, and then finishes, which stores it.
 * Stopping ends the pauses and finishes early with the part said so far. Finishing works once, and
 * standsInChat decides whether it adds messages at all.
 */
import { audienceOf } from '../chats/access';
import { addMessage } from '../chats/messages';
import type { Conversation } from '../chats/state';
import type { Fields } from '../core/http';
import type { Service } from '../core/service';
import { nameConversation } from '../turns/nameConversation';
import { tones } from './tones';

export type CallLine = {
  say(message: Fields): void;
  play(pcm: Uint8Array<ArrayBuffer>): void;
  close(code: number): void;
};

/**
 * A full piece of 24 letters makes 24 × 45 = 1080 ms of sound but is sent every 60 ms.
 */
const PIECE_LENGTH = 24;
const PIECE_EVERY_MS = 60;
const MS_A_LETTER = 45;

/** One utterance and its answer, which is sent faster than it plays. */
export function createCallTurn(
  service: Service,
  conversation: Conversation,
  line: CallLine,
  { id, text, typed }: { id: number; text: string; typed: boolean },
) {
  const { calls, feed, state } = service;
  const end = new AbortController();
  let said = '';
  let playsUntil = 0;
  let isBusy = true;
  let standsInChat = false;

  const pause = (ms: number) =>
    new Promise<void>((resolve, reject) => {
      const timer = setTimeout(resolve, ms);
      const stop = () => {
        clearTimeout(timer);
        reject(new Error('The turn has ended'));
      };
      // An abort that has already happened fires no further event, so it must be checked here or
      // the script would run on.
      if (end.signal.aborted) stop();
      else end.signal.addEventListener('abort', stop, { once: true });
    });

  /** Saves the utterance and its answer as messages. */
  function finish() {
    if (!isBusy) return;
    isBusy = false;
    // Saved before the line closes, so the words are kept even if the client never hears of it.
    const ids = standsInChat ? {} : keep();
    if (calls.closes?.when === 'saved') line.close(calls.closes.code);
    else line.say({ type: 'saved', turn_id: id, ...ids, text: said });
    if (standsInChat) return;
    nameConversation(service, conversation);
    feed.send(audienceOf(conversation), { type: 'conversation_message', conversation_id: conversation.id });
  }

  function keep() {
    const user = addMessage(state.chats, conversation, {
      is_user: true,
      content: text,
      metadata: { voice: true, ...(typed && { typed }) },
    });
    const metadata = { voice: true, turn_root_client_message_id: user.id };
    // Left out if the turn was stopped before its first piece; then only the utterance is saved.
    const reply = said && addMessage(state.chats, conversation, { is_user: false, content: said, metadata });
    service.changed();
    return { user_id: user.id, ...(reply && { assistant_id: reply.id }) };
  }

  return {
    id,
    pause,
    finish,
    /** The text went into the chat as a message, so it isn't saved again here. */
    leaveToChat(isThere = true) {
      standsInChat = isThere;
    },

    async speak(answer: string) {
      line.say({ type: 'assistant_start', turn_id: id });
      await pause(300);
      for (let at = 0; at < answer.length; at += PIECE_LENGTH) {
        const piece = answer.slice(at, at + PIECE_LENGTH);
        const length = piece.length * MS_A_LETTER;
        // Grows with the pieces sent, so a turn stopped after two of them saves 48 letters.
        said += piece;
        line.say({ type: 'assistant_delta', turn_id: id, text: piece });
        line.play(tones(at * MS_A_LETTER, length));
        // Three full pieces sent within 180 ms play until 3240 ms after the first. If playback has
        // already run dry, the count starts again from now.
        playsUntil = Math.max(playsUntil, Date.now()) + length;
        // Skips the first piece, so the line breaks after the second, and an answer of 24 letters
        // or fewer isn't cut.
        if (calls.closes?.when === 'reply' && at) line.close(calls.closes.code);
        await pause(PIECE_EVERY_MS);
      }
      line.say({ type: 'assistant_done', turn_id: id, text: said });
    },

    /** True until the answer has been played to its end. */
    isRunning: () => isBusy || playsUntil > Date.now(),

    stop() {
      // Makes isRunning false at once, even for a turn that was saved but was still playing.
      playsUntil = 0;
      end.abort();
      finish();
    },
  };
}

export type CallTurn = ReturnType<typeof createCallTurn>;
