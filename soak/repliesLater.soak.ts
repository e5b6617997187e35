/*
 * Sends demo prompts to a chat and compares what the app shows with what the server has saved, at
 * four moments: after the first turns, three messages later, after a restart and on a second
 * device. `trial` carries a `Life` through them; `say` and `settled` move the conversation on,
 * `agrees` compares, and `openElsewhere` swaps the app and chat in place. `whatShows` reduces both
 * sides to the same plain form. The trials share one service, started on first use and closed by
 * `end`.
 */
import { isDeepStrictEqual } from 'node:util';
import { withFetchedDetails } from '@/cache/messages/seenDetails';
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import { askIndex } from '../src/chat/transcript/askIndex';
import { rowKey } from '../src/chat/transcript/displayItems';
import { placedSteps } from '../src/chat/transcript/placedSteps';
import { cloudBrowserTools } from '../src/cloud-browser/browserTools';
import { localHandoffOf } from '../src/computers/in-chat/handoffMessages';
import type { ChatRow } from '../src/conversations/transcript/chatRow';
import { fromHistory } from '../src/conversations/transcript/historyRows';
import { t } from '../src/i18n/translation';
import { uiCardsOf } from '../src/render/cards/interface-cards/uiCards';
import { composeAskAnswer } from '../src/render/cards/questions/askAnswers';
import { askItems, askQuestionOf, askRecordsOf } from '../src/render/cards/questions/askRecords';
import { activitySummary } from '../src/render/step-list/activitySummary';
import { until } from '../test/accountClient';
import { type ChatClient, startChatClient } from '../test/chatClient';
import { changeDevice } from '../test/device';
import { randomNumbers } from '../test/randomNumbers';
import { type SoakService, startSoakService } from './soakService';

const CHARACTERS_PER_SECOND = 6000;
const LOOK_MS = 300;
const MOST_LOOKS = 60;
const MOST_ROWS = 60;
const PROMPTS = [
  'chores',
  'steps',
  'tools',
  'agents',
  'thinking',
  'plan',
  'wait',
  'image',
  'calculator',
  'ask',
  'ask later',
  'ask wordily',
  'computer',
  'cloud computer',
  'bots',
].map((words) => `demo ${words}`);

async function startApp(origin: string) {
  const app = await startChatClient(origin);
  // Required after the client has started, not imported above, so that they are the modules of
  // this app.
  const asks: typeof import('../src/chat/asks/liveAsk') = require('../src/chat/asks/liveAsk');
  const answers: typeof import('../src/chat/sending/answerWaitingAsk') = require('../src/chat/sending/answerWaitingAsk');
  const readiness: typeof import('../src/chat/sending/readyToSend') = require('../src/chat/sending/readyToSend');
  function open(id: string) {
    const chat = app.open(id);
    chat.windowRows.set(MOST_ROWS);
    return chat;
  }
  return { ...app, ...asks, ...answers, ...readiness, open };
}
type App = Awaited<ReturnType<typeof startApp>>;

type Opened = ReturnType<ChatClient['open']>;
type Random = (below: number) => number;
/**
 * `app` and `chat` are replaced when the app is opened elsewhere, so code that runs after that has
 * to read them from here again.
 */
type Life = { service: SoakService; id: string; app: App; chat: Opened; log: string[]; flicker: string[] };

let world: Promise<SoakService> | null = null;
const begun = () => {
  // Holds the promise, not the service, so trials that begin together share one start.
  world ??= startSoakService(CHARACTERS_PER_SECOND);
  return world;
};
/**
 * Has to come last: `world` keeps the closed service, and a later trial would get that one.
 * Without a trial before it, this starts a service just to close it.
 */
export async function end() {
  await (await begun()).close();
}

const wording = { t, language: 'en', bots: [] } as const;

/** The parts of a reply beside its text: steps, calculators, questions and thoughts. */
function partsOf(row: ChatRow) {
  const { rows, groups } = placedSteps(row, false);
  // Steps without groups count as one line.
  const lines = groups.length ? groups.map(({ tools }) => tools) : [rows];
  const ask = askQuestionOf(row.tools);
  return [
    ...lines.map((line) => activitySummary(line, wording)).map((line) => line && line.label + line.ending),
    ...uiCardsOf(row.tools).map(({ card }) => card.title),
    ...[...askRecordsOf(row.tools, 'settled'), ...(ask ? [{ ask }] : [])].flatMap((one) =>
      askItems(one.ask).map(({ question }) => question),
    ),
    ...(row.plan ?? []).map(({ text }) => text),
    row.thinking ? 'thoughts' : '',
    ...cloudBrowserTools(rows).map(({ name }) => `${name} in the cloud`),
    localHandoffOf(rows)?.reason,
  ];
}

/**
 * Sorting drops the order of answers, and `trimEnd` the blanks at the end of a text, so neither
 * can count as a difference.
 */
function whatShows(rows: readonly ChatRow[]) {
  const { hiddenAnswers, answers, writtenAnswers, waiting } = askIndex(rows);
  return {
    rows: rows
      .filter(({ id }) => !hiddenAnswers.has(id))
      .map((row) => [row.role, (row.text ?? '').trimEnd(), ...partsOf(row)]),
    // The server may have saved an answer with its question or as a message: readers see the same.
    answers: [...answers.values(), ...writtenAnswers.values()].sort(),
    waits: waiting?.ask.question,
  };
}

/**
 * Reads up to 100 messages afresh and adds the steps and thoughts of each reply from its details.
 * One failed request rejects the whole, which `agrees` takes as a reason to look again.
 */
async function wholeTruth({ app, id }: Life) {
  const { messages } = await app.api.getMessagesPage(id, 1, 100);
  const whole = await Promise.all(
    messages.map(async (message) => {
      if (message.is_user) return message;
      const { tool_results: steps, thinking_summary: thoughts } = await app.api.getMessageDetails(
        id,
        String(message.id),
      );
      return withFetchedDetails(message, { steps, thoughts });
    }),
  );
  return whatShows(whole.map(fromHistory));
}

/**
 * At rest means that no reply is live or being read, and that all rows are saved. A chat without
 * rows passes the last condition.
 */
const isQuiet = ({ run, chatRows }: Opened) =>
  !run.get().isLive && !run.get().reading && chatRows.get().every(({ persisted }) => persisted);

/** Notes when the parts of a reply beside its text change after they were shown. */
function watch(life: Life) {
  // Covers the first chat alone: `chat` is read once, and `openElsewhere` doesn't watch its
  // successor.
  const seen = new Map<string, string>();
  const { chat } = life;
  chat.chatRows.subscribe(() => {
    for (const row of chat.chatRows.get()) {
      // Parts may still change while a reply is live or has no text, so nothing is remembered in
      // those states.
      if (row.role !== 'assistant' || chat.run.get().isLive || !row.text) continue;
      const parts = JSON.stringify(partsOf(row));
      const before = seen.get(rowKey(row));
      if (before !== undefined && before !== parts) life.flicker.push(`${before} became ${parts}`);
      // Taking over the new parts makes each change one note: from A to B and back gives two.
      seen.set(rowKey(row), parts);
    }
  });
}

async function say(life: Life, text: string) {
  const { app, chat } = life;
  life.log.push(text);
  // With 4 rows before, the last wait ends at 6, which makes room for the message and its reply.
  // `send` isn't awaited, since `settled` waits for the reply to end.
  const count = chat.chatRows.get().length;
  await until(() => app.readyToSend(chat), 20_000);
  void app.send(chat, { text });
  await until(() => chat.chatRows.get().length > count + 1, 20_000);
}

async function answer(life: Life, random: Random) {
  const { app, chat } = life;
  const waiting = app.waitingAsk(chat);
  if (!waiting) return;
  // A question that isn't live stays open one time in three, so the next message of the trial
  // meets it. A live one is answered, since the chat doesn't come to rest before.
  const own = !waiting.live && random(3) === 0;
  if (own) return;
  // Takes one random option per question; a question without options gets an empty answer.
  const text = composeAskAnswer(
    askItems(waiting.ask),
    askItems(waiting.ask).map(({ options }) => [options[random(options.length)] ?? '']),
    false,
  );
  life.log.push(`answers ${text.slice(0, 60)}`);
  // `random(4)` is 0 one time in four, and then free wording goes out in place of the options.
  await app.answerWaitingAsk(chat, random(4) ? text : 'As you like');
}

async function settled(life: Life, random: Random) {
  // A live question would hold up the chat until the time runs out, so it ends the first wait too.
  // The second wait covers what follows the answer.
  await until(() => isQuiet(life.chat) || life.app.waitingAsk(life.chat)?.live, 30_000);
  await answer(life, random);
  await until(() => isQuiet(life.chat), 30_000);
}

async function agrees(life: Life, where: string) {
  let [truth, shown]: unknown[] = [];
  // App and server may reach the same state late, so a mismatch counts only after 60 looks, with
  // 18 seconds of pauses between them. A null truth from a failed request never equals what is
  // shown.
  for (let looks = 0; looks < MOST_LOOKS; looks += 1) {
    truth = await wholeTruth(life).catch(() => null);
    shown = whatShows(life.chat.chatRows.get());
    if (isDeepStrictEqual(shown, truth)) return;
    await pause(LOOK_MS);
  }
  const told = JSON.stringify({ shown, truth }, null, 1);
  throw new Error(`${where}, after ${life.log.join(', ')}:\n${told}`);
}

async function openElsewhere(life: Life, device: ReturnType<typeof changeDevice> | undefined) {
  // The old chat and app end before the device changes, so that they don't run on into the next
  // one. The earlier device makes this a restart; undefined makes it a second device.
  life.chat.close();
  life.app.leave();
  changeDevice(device);
  life.app = await startApp(life.service.international);
  life.chat = life.app.open(life.id);
  // History may have been tried without success; `agrees` keeps looking after that.
  await until(() => life.chat.historyTried.get(), 20_000);
}

const soak: Soak = {
  name: 'what replies show after more messages, a restart, and on another device',
  trials: 100,
  async trial(seed) {
    const service = await begun();
    const random = randomNumbers(seed * 7919);
    const device = changeDevice();
    const app = await startApp(service.international);
    const { id } = await app.api.createConversation('');
    const life: Life = { service, id, app, chat: app.open(id), log: [], flicker: [] };
    // Begins before the first message, so that changes in the first replies are noted too.
    watch(life);
    for (let turns = 1 + random(3); turns > 0; turns -= 1) {
      await say(life, PROMPTS[random(PROMPTS.length)] ?? '');
      await settled(life, random);
    }
    await agrees(life, 'at first');
    // In half of the trials the service is told to fail requests for reply details in this chat,
    // either with status 500 or by dropping them.
    if (random(2)) {
      const path = `/conversations/${id}/messages/*/details`;
      await service.dev('fail', random(2) ? { path, status: 500 } : { path, drop: true });
    }
    for (const text of ['One', 'Two', 'Three']) {
      await say(life, text);
      await settled(life, random);
    }
    await agrees(life, 'three messages later');
    // Both sides can agree in the end although a reply changed on the way, which only `flicker`
    // tells.
    if (life.flicker.length) throw new Error([...life.log, ...life.flicker].join('\n'));
    await openElsewhere(life, device);
    await agrees(life, 'after a restart');
    await openElsewhere(life, undefined);
    await agrees(life, 'on a second device');
    life.chat.close();
    life.app.leave();
  },
};

export default soak;
