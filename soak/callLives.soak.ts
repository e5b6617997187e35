/*
 * Plays random stories of calls, typing, broken lines and app restarts on two devices that share
 * one conversation, then checks that nothing was lost or doubled. Each typed message contains a
 * unique word, collected in one set. After the story the calls are ended, and `faultsOf` compares
 * that set with the saved messages, drafts and outboxes until it finds no fault or time runs out.
 * A restart replaces the contents of the `phone` object, so the acts, the check and the cleanup
 * all work with the current app.
 */
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import { fromHistory } from '../src/conversations/transcript/historyRows';
import { until } from '../test/accountClient';
import { readRows, startChatClient } from '../test/chatClient';
import { randomNumbers } from '../test/randomNumbers';
import {
  type Acts,
  type LifeDevice,
  playActs,
  type Random,
  startWorld,
  type World,
  waitForRecovery,
} from './life';

const MOST_ACTS = 10;
const OFFERS = { voice: true, video: true, camera: true, screen: true };
/**
 * One second of constant, loud samples if played at 16 kHz, for the act `speak` to pass in as
 * heard sound.
 */
const SPEECH = new Uint8Array(new Int16Array(16_000).fill(8000).buffer);

// Node 20 has no WebSocket of its own.
Reflect.set(globalThis, 'WebSocket', require('ws'));

async function startApp(origin: string) {
  const app = await startChatClient(origin);
  const starts: typeof import('../src/chat/voice/startCall') = require('../src/chat/voice/startCall');
  const calls: typeof import('../src/voice/call/session/voiceCall') = require('../src/voice/call/session/voiceCall');
  const shared: typeof import('../src/voice/call/session/sharedCall') = require('../src/voice/call/session/sharedCall');
  // Typed as the test's own `callSound`, which lets the acts reach `events` and feed in sound.
  const sounds: typeof import('../test/platform/sound/callSound') = require('@/platform/sound/callSound');
  return { ...app, ...starts, ...calls, ...shared, callSound: sounds.callSound };
}
type App = Awaited<ReturnType<typeof startApp>>;
type Device = { kept: LifeDevice; app: App; chat: ReturnType<App['open']> };

async function startDevice(world: World, id: string, as?: LifeDevice): Promise<Device> {
  const { app, device } = await world.startApp(startApp, as);
  return { kept: device, app, chat: app.open(id) };
}

function actsOf(
  world: World,
  [phone, tablet]: readonly [Device, Device],
  words: Set<string>,
  random: Random,
): Acts {
  const newWord = () => {
    // The closing 'w' keeps words apart when they are counted: 'w1' would also be found in 'w10',
    // but 'w1w' isn't in 'w10w'.
    const word = `w${words.size}w`;
    words.add(word);
    return word;
  };
  /** Typed text goes into the call, or into the chat when there is none. */
  const write = (device: Device, opening = '') => {
    const { app, chat } = device;
    // Text still in the draft is kept in front, as a user typing on would. A draft 'w0w' with the
    // opening 'work' becomes 'w0w work w1w', so the earlier word isn't lost by the test itself.
    const { text } = chat.draft.get();
    app.write(chat, { text: [text, opening, newWord()].filter(Boolean).join(' ') });
    if (app.sharedVoiceCall().conversationId) app.sendIntoCall(chat);
    else void app.send(chat);
  };
  const call = ({ app, chat }: Device) => void app.startVoiceCall(chat, OFFERS, 'mira');
  /** Makes the server close the calls of the next seconds. */
  const cut = (when: string) => async () => {
    await world.dev('calls', { closes: { code: 1011, when } });
    // Not awaited, so the story goes on while calls are being closed. The world may be gone when
    // the pause ends, hence the ignored error.
    void pause(random(2000)).then(() => world.dev('calls', { closes: null }).catch(() => {}));
  };
  const inCall = (act: () => void) => async () => {
    if (!phone.app.sharedVoiceCall().conversationId) call(phone);
    // A call that doesn't reach 'listening' in time is part of the story, not an error. The act
    // runs anyway, and `write` decides afresh between call and chat.
    await until(() => phone.app.sharedVoiceCall().state === 'listening', 1500).catch(() => {});
    act();
  };
  return {
    call: () => call(phone),
    'call again': () => call(phone),
    'call on the tablet': () => call(tablet),
    type: inCall(() => write(phone)),
    'type more': inCall(() => write(phone)),
    'give work': inCall(() => write(phone, 'work')),
    'ask in the chat': inCall(() => write(phone, 'chat')),
    'break it': inCall(() => write(phone, 'break')),
    speak: inCall(() => phone.app.callSound.events?.onHeard(SPEECH, false)),
    'say all': () => phone.app.commit(),
    interrupt: () => phone.app.interrupt(),
    'hang up': () => phone.app.endCall(),
    'write on the tablet': () => write(tablet),
    'cut the call': cut('reply'),
    'cut it before it is saved': cut('saved'),
    'no call gets through': cut('start'),
    'messages unread': () => world.dev('fail', { path: '/conversations/*/messages', status: 500 }),
    'messages late': () => world.dev('fail', { path: '/conversations/*/messages', delayMs: random(1500) }),
    'feeds cut': () => world.dev('close-feeds'),
    async 'away for a moment'() {
      phone.app.setAppPhase('background');
      await pause(random(300));
      phone.app.setAppPhase('active');
    },
    'chat opened anew'() {
      // Read before closing, so that the same conversation is opened again.
      const id = phone.chat.conversationId.get();
      phone.chat.close();
      phone.chat = phone.app.open(id);
    },
    async 'app restarted'() {
      const { app, chat, kept } = phone;
      app.setAppPhase('background');
      await pause(100);
      // Marks the old device as dead before its app is taken down; `kept` is then passed on so
      // that the new app starts as the same device.
      kept.dead = true;
      // The system ends the app, and the call with it.
      app.endCall();
      chat.close();
      app.leave();
      void app.session.clear().catch(() => {});
      // Changes the existing object instead of replacing it, because `devices` in the trial and
      // the acts here hold references to it.
      Object.assign(phone, await startDevice(world, chat.conversationId.get(), kept));
    },
  };
}

/**
 * Quiet means that no reply is running, no send is starting and the outbox is empty.
 */
const isQuiet = ({ app, chat }: Device) =>
  !chat.run.get().isLive && !chat.startingSend.get() && !app.chatOutbox(chat).state.get().items.length;

/** A message whose sending was cut short by the end of the app waits for a tap. */
function sendFailed({ app, chat }: Device) {
  // Only the first item is sent again. Any failed one behind it gets its turn on a later call,
  // once it has become the head.
  const [head] = app.chatOutbox(chat).state.get().items;
  if (head?.status === 'failed' && !chat.run.get().isLive) void app.sendQueuedNow(chat, head);
}

/**
 * Returns null when all is well, and otherwise everything needed to understand the fault. Calling
 * it also acts: it taps failed messages, so repeated calls help the devices to recover.
 */
async function faultsOf(devices: readonly Device[], id: string, words: ReadonlySet<string>) {
  const [first] = devices;
  if (!first) return null;
  devices.forEach(sendFailed);
  const { messages } = await first.app.api.getMessagesPage(id, 1, 100);
  const saved = messages
    .map(fromHistory)
    .map(({ role, text }) => `${role === 'user' ? 'user' : 'reply'}: ${text}`);
  // Replies are left out of the count, so one that repeats a user's word doesn't make it look
  // doubled.
  const said = saved.filter((line) => line.startsWith('user')).join('\n');
  // A word that was never sent isn't lost as long as it stands in a draft or an outbox.
  const left = devices.map(({ app, chat }) => [
    chat.draft.get().text,
    ...app
      .chatOutbox(chat)
      .state.get()
      .items.map(({ text, status }) => `${text} (${status})`),
  ]);
  // Splitting at a word gives one piece more than it has occurrences: 'a w1w b' gives two pieces,
  // so one place. Zero means lost, more than one means doubled.
  const places = (word: string) => `${said}\n${left.flat().join('\n')}`.split(word).length - 1;
  const lost = [...words].filter((word) => places(word) === 0);
  const doubled = [...words].filter((word) => places(word) > 1);
  const shown = devices.map(({ chat }) => readRows(chat));
  // Rows of the live call must be gone by the end, when the saved messages have taken their place;
  // any that remain count as a fault.
  const spoken = devices.map(({ chat }) => chat.voiceRows.get().map(({ bubble }) => bubble.text));
  // A reply stands below its question even when other rows were saved between them, so the order isn't
  // compared.
  const sorted = (rows: readonly string[]) => [...rows].sort().join('\n');
  // Between the devices the order does matter: both must show the same rows in the same sequence.
  const isSame = new Set(shown.map((rows) => rows.join('\n'))).size === 1;
  const differs = !isSame || shown.some((rows) => sorted(rows) !== sorted(saved));
  const isBusy = !devices.every(isQuiet);
  return lost.length || doubled.length || differs || isBusy || spoken.flat().length
    ? { lost, doubled, isBusy, left, spoken, saved, shown }
    : null;
}

const soak: Soak = {
  name: 'calls: what was typed and said stands in the chat once, whatever becomes of the line',
  trials: 200,
  atOnce: 10,
  async trial(seed) {
    // The choices follow from the seed, so the same seed gives the same sequence of random
    // numbers.
    const random = randomNumbers(seed * 7919);
    const world = await startWorld();
    const first = await world.startApp(startApp);
    const { id } = await first.app.api.createConversation('');
    await world.dev('say', { conversation: id, text: 'Hello' });
    const phone: Device = { kept: first.device, app: first.app, chat: first.app.open(id) };
    const devices: readonly [Device, Device] = [phone, await startDevice(world, id)];
    const words = new Set<string>();
    try {
      // Both devices must show the two rows of the opening exchange and be quiet first, so the
      // story starts from a known state.
      await until(() =>
        devices.every((device) => device.chat.chatRows.get().length === 2 && isQuiet(device)),
      );
      const story = await playActs(
        world,
        actsOf(world, devices, words, random),
        random,
        4 + random(MOST_ACTS),
      );
      // An open call would keep its live rows, which `faultsOf` reports. The devices then get up
      // to a minute to settle.
      for (const { app } of devices) app.endCall();
      await waitForRecovery(() => faultsOf(devices, id, words), story, 60_000);
    } finally {
      // Runs after a failure too. `phone` may hold a restarted app by now, and that current one is
      // closed here.
      for (const { app, chat } of devices) {
        app.endCall();
        chat.close();
        app.leave();
      }
      await world.close();
    }
  },
};

export default soak;
