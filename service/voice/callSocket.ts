/*
 * Runs one voice call over a WebSocket. Binary messages are sound, which is gathered until a
 * sentence is complete; typed text skips that step. Both ways lead to take, which ends a turn that
 * is still running, numbers the new one from 1 and starts its script. The turn, the silence timer
 * and the newest picture live in the closure, so they belong to one connection, and closing it
 * stops them.
 */
import { randomUUID } from 'node:crypto';
import type { WSContext, WSEvents } from 'hono/ws';
import sharp from 'sharp';
import type { Conversation } from '../chats/state';
import { type Fields, textOf } from '../core/http';
import type { Service } from '../core/service';
import { readMessage } from '../core/socketMessages';
import { bytesOf, createDictation } from '../speech/dictation';
import { mayReply } from '../usage/credits';
import { answerTo } from './answers';
import { callScriptFor, credits } from './callScripts';
import { type CallLine, type CallTurn, createCallTurn } from './callTurn';

const NOT_ALLOWED = 1008;
const SILENCE_MS = 800;

/** A voice call in a conversation; null: the caller has no access. */
export function callSocket(service: Service, conversation: Conversation | null, language: string): WSEvents {
  const { calls } = service;
  const isChinese = language.startsWith('zh');
  const speaker = createDictation(language);
  // Waiting tasks by id. A second result for the same id changes nothing, as a promise settles
  // once.
  const delegated = new Map<string, (result: Fields) => void>();
  let turns = 0;
  let turn: CallTurn | null = null;
  let silence: NodeJS.Timeout | undefined;
  /** After a cut, sound that still arrives is ignored. */
  let isCut = false;
  /** A description of the newest picture, until an answer has used it. */
  let picture = '';

  const lineOf = (socket: WSContext): CallLine => ({
    say: (message) => socket.send(JSON.stringify(message)),
    play: (pcm) => socket.send(pcm),
    close(code) {
      // Set before closing, so that take starts no further turn while the socket still delivers
      // messages.
      isCut = true;
      socket.close(code);
    },
  });

  function delegate(line: CallLine, task: string) {
    const id = randomUUID();
    line.say({ type: 'delegate', id, text: task, task, turn_id: turn?.id });
    return new Promise<Fields>((resolve) => delegated.set(id, resolve));
  }

  function take(line: CallLine, text: string, typed: boolean) {
    if (!conversation || !text) return;
    if (turn?.isRunning()) {
      turn.stop();
      line.say({ type: 'interrupted', turn_id: turn.id });
    }
    // Must come after the stop above: stopping saves the old turn, and that can itself cut the
    // line when a close is planned for "saved".
    if (isCut) return;
    turns += 1;
    // Only typed words can choose a script; speech passes an empty text and gets the plain one.
    const called = callScriptFor(typed ? text : '');
    const script = mayReply(service.state, conversation.ownerId) ? called.script : credits;
    line.say({ type: 'user_final', turn_id: turns, text, typed });
    const next = createCallTurn(service, conversation, line, { id: turns, text, typed });
    // Assigned before the script starts, because a script runs at once up to its first wait and
    // delegate reads the current turn's id.
    turn = next;
    const answer = answerTo({ text, language, picture });
    // Each picture serves one answer; the next says nothing of it unless a new frame has come.
    picture = '';
    // A stopped turn rejects its pauses, which lands in the catch. Stopping again there does no
    // harm, as finish works only once; for other errors it ends the turn.
    script({
      service,
      conversation,
      line,
      turn: next,
      rest: called.rest,
      answer,
      isChinese,
      delegate: (task) => delegate(line, task),
    }).catch(() => next.stop());
  }

  const finishSentence = (line: CallLine) => {
    // A commit can arrive while the timer still waits, and the sentence would otherwise be ended a
    // second time.
    clearTimeout(silence);
    take(line, speaker.finish(), false);
  };

  /** Waits for the reply to a typed message before it answers the sentence. */
  function afterSilence(line: CallLine) {
    silence = setTimeout(() => (turn?.isRunning() ? afterSilence(line) : finishSentence(line)), SILENCE_MS);
  }

  /** Speech during a reply is ignored, since a browser's fake microphone beeps without end. */
  function hear(line: CallLine, pcm: Buffer) {
    if (turn?.isRunning() || !speaker.hear(pcm)) return;
    line.say({ type: 'user_partial', text: speaker.soFar() });
    // Each piece of speech restarts the 800 ms, so only a real gap ends the sentence, unless the
    // dictation already has all of it.
    clearTimeout(silence);
    if (speaker.hasAll()) finishSentence(line);
    else afterSilence(line);
  }

  // Keeps only the size, such as "640 × 480". Data that isn't an image rejects, the caller drops
  // the error, and the earlier description stays.
  async function look(message: Fields) {
    const jpeg = Buffer.from(textOf(message.jpeg), 'base64');
    const { width, height } = await sharp(jpeg).metadata();
    picture = `${width} × ${height}`;
  }

  return {
    onOpen(_, socket) {
      if (!conversation) return socket.close(NOT_ALLOWED, 'Not allowed');
      if (calls.closes?.when === 'start') return socket.close(calls.closes.code);
      if (calls.getsReady) lineOf(socket).say({ type: 'ready' });
    },
    onMessage({ data }, socket) {
      const line = lineOf(socket);
      if (typeof data !== 'string') return hear(line, bytesOf(data));
      const message = readMessage(data);
      if (message.type === 'text') take(line, textOf(message.text), true);
      else if (message.type === 'commit') finishSentence(line);
      else if (message.type === 'frame') void look(message).catch(() => {});
      else if (message.type === 'delegate_result') delegated.get(textOf(message.id))?.(message);
      else if (message.type === 'interrupt') {
        turn?.stop();
        // Follows the stop, so a saved message comes before it. The id 0 means that there has been
        // no turn yet.
        line.say({ type: 'interrupted', turn_id: turn?.id ?? 0 });
      }
    },
    onClose() {
      clearTimeout(silence);
      // Hanging up in the middle of an answer still saves what was said until then.
      turn?.stop();
    },
  };
}
