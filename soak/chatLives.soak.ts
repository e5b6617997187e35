/*
 * Plays random chats on two clients of one service and checks that both end up showing what the
 * server has saved. Trials share one world, which starts on first use and is closed by `end`. Each
 * trial opens a new conversation on both clients, sends a prompt, lets a seeded series of events
 * disturb the reply, and then polls until saved and shown rows are equal. Events may replace the
 * opened chats in `life`, so later steps read them from there each time.
 */
import assert from 'node:assert/strict';
import { isDeepStrictEqual } from 'node:util';
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import type { ChatRow } from '../src/conversations/transcript/chatRow';
import { fromHistory } from '../src/conversations/transcript/historyRows';
import { until } from '../test/accountClient';
import { type ChatClient, startChatClient } from '../test/chatClient';
import { randomNumbers } from '../test/randomNumbers';
import { type SoakService, startSoakService } from './soakService';

const CHARACTERS_PER_SECOND = 6000;
/** A silently dead feed is noticed after half a minute. */
const LOOK_MS = 500;
/**
 * With 500 ms between looks, 90 looks give a chat at least 45 seconds, enough to outlast the half
 * minute before a dead feed is noticed.
 */
const MOST_LOOKS = 90;
const PROMPTS = [
  'Tell me **everything** twice',
  'demo tools',
  'demo steps',
  'demo plan',
  'demo drop',
  'demo agents',
];

type Opened = ReturnType<ChatClient['open']>;
type Life = { conversationId: string; phone: Opened; tablet: Opened };
type World = { service: SoakService; phone: ChatClient; tablet: ChatClient };
type Random = (below: number) => number;

/**
 * Holds the promise, not the finished world, so that trials starting at the same moment wait for
 * one start instead of each starting a service.
 */
let world: Promise<World> | null = null;

async function begin(): Promise<World> {
  const service = await startSoakService(CHARACTERS_PER_SECOND);
  const phone = await startChatClient(service.international);
  const tablet = await startChatClient(service.international);
  return { service, phone, tablet };
}

const begun = () => {
  world ??= begin();
  return world;
};

export async function end() {
  const { service, phone, tablet } = await begun();
  phone.leave();
  tablet.leave();
  await service.close();
}

/** What people and the network do while a reply runs. */
const EVENTS: readonly ((world: World, life: Life, random: Random) => Promise<unknown>)[] = [
  (world) => world.service.dev('close-feeds'),
  (world, _, random) => world.service.dev('fail', { path: '/session/*', drop: random(4000) }),
  (world, { conversationId: id }) =>
    world.service.dev('fail', { path: `/conversations/${id}/streaming-status`, status: 503 }),
  (world, { conversationId: id }) =>
    world.service.dev('fail', { path: `/conversations/${id}/messages`, status: 500 }),
  async ({ phone }, _, random) => {
    phone.setAppPhase('background');
    await pause(random(300));
    phone.setAppPhase('active');
  },
  async ({ tablet }, life) => {
    // The reopened chat goes back into `life`; otherwise later events and the final comparison
    // would use the closed one.
    life.tablet.close();
    life.tablet = tablet.open(life.conversationId);
  },
  async ({ phone }, life) => {
    life.phone.close();
    life.phone = phone.open(life.conversationId);
  },
  ({ phone }, life) => phone.stop(life.phone),
  async ({ phone }, life) => {
    await phone.stop(life.phone);
    await phone.send(life.phone, { text: 'And now something else' });
  },
  ({ tablet }, life) => tablet.send(life.tablet, { text: 'The tablet asks too' }),
];

/**
 * Reduces a row to what has to agree: the role, the text without white space at its end, and the
 * name and status of each tool.
 */
const readRow = ({ role, text = '', tools = [] }: ChatRow) =>
  [role, text.trimEnd(), ...tools.map(({ name, status }) => `${name} ${status}`)].join('\n');

const shownIn = (chat: Opened) => chat.chatRows.get().map(readRow);

async function savedIn({ phone }: World, conversationId: string) {
  const { messages } = await phone.api.getMessagesPage(conversationId, 1, 50);
  return messages.map(fromHistory).map(readRow);
}

const isQuiet = (chat: Opened) =>
  !chat.run.get().isLive &&
  !chat.run.get().reading &&
  chat.chatRows.get().every(({ persisted }) => persisted);

const soak: Soak = {
  name: 'chats on two devices, whose replies are stopped, followed by others, and cut',
  trials: 100,
  atOnce: 4,
  async trial(seed) {
    const world = await begun();
    const random = randomNumbers(seed);
    const { id } = await world.phone.api.createConversation('');
    await world.service.dev('say', { conversation: id, text: 'Hello' });
    const life = { conversationId: id, phone: world.phone.open(id), tablet: world.tablet.open(id) };
    // `isQuiet` also holds for a chat without rows, so the count makes sure that the greeting's
    // two rows have arrived.
    await until(() => isQuiet(life.phone) && life.phone.chatRows.get().length === 2);
    // Not awaited, so that the events below fall into the running reply.
    void world.phone.send(life.phone, { text: PROMPTS[random(PROMPTS.length)] });
    for (let left = 1 + random(5); left > 0; left -= 1) {
      await pause(random(150));
      await EVENTS[random(EVENTS.length)]?.(world, life, random);
    }
    const chats = () => [life.phone, life.tablet];
    const difference = async () => {
      // A fault that an event left behind can still hit this read. A failed read counts as a
      // difference, and the next look tries again.
      const saved = await savedIn(world, id).catch(() => null);
      const shown = chats().map(shownIn);
      const agree = saved && chats().every(isQuiet) && shown.every((rows) => isDeepStrictEqual(rows, saved));
      return agree ? null : { saved, shown };
    };
    let found = await difference();
    for (let looks = 0; found && looks < MOST_LOOKS; looks += 1) {
      await pause(LOOK_MS);
      found = await difference();
    }
    assert.equal(found, null);
    for (const chat of chats()) chat.close();
  },
};

export default soak;
