/*
 * Holds the scripts by which a call answers, and picks one by the first typed word. callSocket
 * runs the chosen script with a scene that carries the turn, the line and the prepared answer. A
 * script sends its messages, speaks through the turn and calls finish, which saves the words. If
 * the turn is stopped meanwhile, the pending pause rejects and the script ends there, the turn
 * having finished itself.
 */
import { randomUUID } from 'node:crypto';
import type { Conversation } from '../chats/state';
import { type Fields, textOf } from '../core/http';
import type { Service } from '../core/service';
import type { CallLine, CallTurn } from './callTurn';

type CallScene = {
  service: Service;
  conversation: Conversation;
  line: CallLine;
  turn: CallTurn;
  /** The text after the word that chose the script. */
  rest: string;
  answer: string;
  isChinese: boolean;
  /** Hands a task to the app and waits for the result. */
  delegate(task: string): Promise<Fields>;
};

type CallScript = (scene: CallScene) => Promise<void>;

const TASK = { zh: '数一数港口里的船', en: 'Count the boats in the harbour' };

const plain: CallScript = async ({ turn, answer }) => {
  await turn.speak(answer);
  turn.finish();
};

const search: CallScript = async ({ line, turn, rest, answer }) => {
  line.say({ type: 'tool', turn_id: turn.id, name: 'web_search', query: rest || 'harbour' });
  await turn.pause(2000);
  await turn.speak(answer);
  turn.finish();
};

const work: CallScript = async ({ turn, rest, isChinese, delegate }) => {
  // Set before the wait, so an interruption while the app works saves nothing here. A result that
  // isn't ok takes it back below, and then the words and the apology are saved.
  turn.leaveToChat();
  const result = await delegate(rest || TASK[isChinese ? 'zh' : 'en']);
  turn.leaveToChat(result.ok === true);
  const failed = isChinese ? '这件事没有办成。' : 'That did not work out.';
  await turn.speak(result.ok === true ? textOf(result.text) : failed);
  turn.finish();
};

const chat: CallScript = async ({ service, conversation, line, turn, rest }) => {
  turn.leaveToChat();
  const id = randomUUID();
  const text = rest || 'demo steps';
  line.say({ type: 'chat_turn', turn_id: turn.id, id, text });
  // The reply runs on its own; the done message follows after three seconds, whatever the reply's
  // state.
  service.replies.start(conversation, { content: text });
  await turn.pause(3000);
  line.say({ type: 'chat_turn_done', turn_id: turn.id, id, ok: true });
  turn.finish();
};

/**
 * Also stands in for the chosen script when the owner may not get a reply.
 */
export const credits: CallScript = async ({ line, turn }) => {
  line.say({ type: 'error', code: 'credits', message: '积分不足 / You are out of credits' });
  turn.finish();
};

const broken: CallScript = async ({ line, turn }) => {
  // Finishing first puts the saved message ahead of the error.
  turn.finish();
  line.say({
    type: 'error',
    code: 'overloaded',
    message: '线路繁忙，请稍后再试 / All lines are busy. Try again later',
  });
};

/** The first word typed into a call chooses the script. */
const SCRIPTS: readonly (readonly [word: string, script: CallScript])[] = [
  ['search', search],
  ['work', work],
  ['chat', chat],
  ['credits', credits],
  ['break', broken],
];

/**
 * "Search  blue boats" gives the search script with the rest "blue boats". An unknown first word
 * or an empty text gives the plain script and no rest.
 */
export function callScriptFor(text: string) {
  const [word = '', ...others] = text.trim().split(/\s+/);
  const [, script = plain] = SCRIPTS.find(([name]) => name === word.toLowerCase()) ?? [];
  return { script, rest: script === plain ? '' : others.join(' ') };
}
