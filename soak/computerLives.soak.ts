/*
 * Plays random uses of computers in one chat on two devices and checks that everything settles
 * afterwards: both show the saved rows, nobody holds a button or control, no word was typed twice,
 * and the picker ticks what is saved. Each trial has a world of its own. `actsOf` builds the acts,
 * `playActs` draws from them, and `waitForRecovery` repeats first `faultsOf` and then
 * `wrongPlaces` until each returns null. A restart replaces the app and chat inside the same
 * `Device` object, so code that runs later has to read them from the device again.
 */
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import { fromHistory } from '../src/conversations/transcript/historyRows';
import { until } from '../test/accountClient';
import { readRows, startChatClient } from '../test/chatClient';
import { randomNumbers } from '../test/randomNumbers';
import {
  type Acts,
  byEach,
  type LifeDevice,
  playActs,
  type Random,
  startWorld,
  troubleIn,
  type World,
  waitForRecovery,
} from './life';
import { BOX, COMPUTER, FIELD, PICTURE } from './trialComputer';

/**
 * Added to a base of 4: `random(12)` gives 0 to 11, so a trial plays 4 to 15 acts.
 */
const MOST_ACTS = 12;
/** If the answer to "take control" was lost, nobody gives control back: the computer ends it after a minute. */
const LONGEST_CONTROL_MS = 80_000;
const PLACES = ['cloud', 'device-mac', 'device-windows', 'device-linux'];

async function startApp(origin: string) {
  const app = await startChatClient(origin);
  // These modules keep state of their own, so they are required here, once the app's client has
  // started, and not imported at the top, where both devices would share one copy.
  const pages: typeof import('./computerPages') = require('./computerPages');
  const choices: typeof import('../src/computers/run-location/localDeviceSelection') = require('../src/computers/run-location/localDeviceSelection');
  const rules: typeof import('../src/computers/run-location/runLocationRules') = require('../src/computers/run-location/runLocationRules');
  const handoffs: typeof import('../src/chat/from-other-screens/computerHandoffs') = require('../src/chat/from-other-screens/computerHandoffs');
  const {
    askHandoffDone,
  }: typeof import('../src/computers/in-chat/handoffStore') = require('../src/computers/in-chat/handoffStore');
  const { followComputerUse }: typeof import('../src/computers/in-chat/computerUseStore') =
    require('../src/computers/in-chat/computerUseStore');
  followComputerUse();
  return { ...app, ...pages, ...choices, ...rules, ...handoffs, askHandoffDone };
}
type App = Awaited<ReturnType<typeof startApp>>;
type Device = { kept: LifeDevice; app: App; chat: ReturnType<App['open']> };

async function startDevice(world: World, id: string, as?: LifeDevice): Promise<Device> {
  const { app, device } = await world.startApp(startApp, as);
  return { kept: device, app, chat: app.open(id) };
}

const openPage = ({ app, chat }: Device, page: 'picker' | 'computer') =>
  app.openPage(page, chat.conversationId.get());

function actsOf(world: World, devices: readonly Device[], typed: Map<string, Device>, random: Random): Acts {
  // Gives the screen only while this device is in control; without control, the acts that press,
  // move or type do nothing.
  const controlled = ({
    app: {
      shown: { computer },
    },
  }: Device) => (computer?.state.get().inControl ? computer : null);
  const acts: Record<string, (device: Device) => unknown> = {
    async 'choose a place'(device) {
      await openPage(device, 'picker');
      device.app.shown.picker?.toggle(PLACES[random(PLACES.length)] ?? '');
    },
    'choose another': ({ app: { shown } }) => shown.picker?.toggle(PLACES[random(PLACES.length)] ?? ''),
    async 'take over'(device) {
      // An open page is kept, because `openPage` first closes whatever is shown, and that would
      // dispose of a screen that may be in control.
      if (!device.app.shown.computer) await openPage(device, 'computer');
      device.app.shown.computer?.takeOver();
    },
    async 'take over and type'(device) {
      if (!device.app.shown.computer) await openPage(device, 'computer');
      device.app.shown.computer?.takeOver();
      await pause(random(300));
      const input = controlled(device)?.input;
      if (!input) return;
      // The map's size makes each word unique within the trial. The closing `w` keeps one word
      // from being found inside another: `w1` would be part of `w11w`, but `w1w` is not.
      const word = `w${typed.size}w`;
      typed.set(word, device);
      const { onTap, onMark } = input.stageEvents;
      onTap('click', FIELD, PICTURE, onMark(FIELD));
      input.typingEvents.onTypingChange(word);
    },
    'hold a button': (device) => controlled(device)?.input.stageEvents.onHold('down', BOX, PICTURE),
    'move it': (device) => controlled(device)?.input.stageEvents.onHold('move', FIELD, PICTURE),
    'let it go': (device) => controlled(device)?.input.stageEvents.onHold('up', FIELD, PICTURE),
    'hand back': ({ app: { shown } }) => shown.computer?.handBack(),
    done: ({ app: { shown } }) => shown.computer?.finish(),
    'close the page': ({ app }) => app.closePages(),
    'let the assistant work': ({ app, chat }) => void app.send(chat, { text: 'demo computer' }),
    async 'picture away for a moment'({
      app: {
        shown: { computer },
      },
    }) {
      // No view streams a picture here, so the screen learns of its loss and return only through
      // these events.
      computer?.pictureEvents.onStatusChange('waiting');
      await pause(random(300));
      computer?.pictureEvents.onStatusChange('live');
    },
    async 'app restarted'(device) {
      const { app, chat, kept } = device;
      app.setAppPhase('background');
      device.app.closePages();
      await pause(100);
      // The old app still lives in this process. It is marked dead, its chat is closed and it
      // leaves before the next app starts on the same device.
      kept.dead = true;
      chat.close();
      app.leave();
      void app.session.clear().catch(() => {});
      // Changes the object in place, because the list of devices, the acts and the map of typed
      // words all hold this same object.
      Object.assign(device, await startDevice(world, chat.conversationId.get(), kept));
    },
  };
  const screen = { path: `/session/local-devices/${COMPUTER}/screen`, method: 'POST' };
  const choice = { path: '/conversations/*/computers' };
  const trouble = troubleIn(world);
  // Random values in these faults are drawn once, while the acts are built. If `delayMs` comes out
  // as 700 for "step late", each play of that act in this trial uses 700.
  return {
    ...byEach(devices, acts),
    ...Object.fromEntries([
      trouble('step cut', { ...screen, drop: true }),
      trouble('answer to a step cut', { ...screen, drop: 1 }),
      trouble('step late', { ...screen, delayMs: random(1500) }),
      trouble('step refused', { ...screen, status: 503 }),
      trouble('choice cut', { ...choice, method: 'PUT', drop: random(2) ? true : 1 }),
      trouble('choice late', { ...choice, method: 'PUT', delayMs: random(1500) }),
      trouble('choice unread', { ...choice, method: 'GET', status: 500 }),
      trouble('feeds cut', { path: '/session/*', method: 'GET', drop: true }),
    ]),
    async 'computer off for a moment'() {
      // The act ends only when the computer is online again, so the play never finishes with it
      // switched off. Work that earlier acts left running can still fall into the gap.
      await world.dev('computer', { device: COMPUTER, online: false });
      await pause(random(500));
      await world.dev('computer', { device: COMPUTER, online: true });
    },
  };
}

const isQuiet = ({ app, chat }: Device) =>
  !chat.run.get().isLive && !chat.startingSend.get() && !app.chatOutbox(chat).state.get().items.length;

/** Answers whatever the assistant still waits for. */
async function helpOut(device: Device) {
  const { app, chat } = device;
  // Does nothing while the chat is busy; the next round of `faultsOf` asks again.
  const handoff = isQuiet(device) && app.latestReplyHandoff(chat);
  if (!handoff) return;
  // Other computers have no page in this trial: their hand-offs are reported as done.
  if (handoff.device_id === COMPUTER) {
    await openPage(device, 'computer');
    await until(() => app.shown.computer?.state.get().frameStatus === 'live');
    app.shown.computer?.takeOver();
    // Goes on to `finish` even if no lease came within 3 seconds. If that achieves nothing, the
    // hand-off still waits and the next round starts over.
    await until(() => app.shown.computer?.state.get().hasLease, 3000).catch(() => {});
    app.shown.computer?.finish();
  } else app.askHandoffDone(chat.conversationId.get(), handoff.device_id);
  // Gives the assistant up to 3 seconds to continue, so that the comparison that follows doesn't
  // mistake the gap before its next reply for the end.
  await until(() => !isQuiet(device), 3000).catch(() => {});
}

/**
 * Returns null when all is well, otherwise the details that go into the error message. It doesn't
 * only look: it first answers a waiting hand-off on the first device, so repeated calls carry the
 * chat to its end.
 */
async function faultsOf(world: World, devices: readonly Device[], typed: ReadonlyMap<string, Device>) {
  const [first] = devices;
  if (!first) return null;
  const id = first.chat.conversationId.get();
  await helpOut(first);
  const { messages } = await first.app.api.getMessagesPage(id, 1, 100);
  // Written in the form that `readRows` gives, with each role other than `user` called `reply`.
  // Both sides lose the white space at the end, which therefore can't make a difference.
  const saved = messages
    .map(fromHistory)
    .map(({ role, text }) => `${role === 'user' ? 'user' : 'reply'}: ${text}`.trimEnd());
  const shown = devices.map(({ chat }) => readRows(chat).map((row) => row.trimEnd()));
  const differs = shown.some((rows) => rows.join('\n') !== saved.join('\n'));
  const waits = devices.map(({ app, chat }) => app.latestReplyHandoff(chat)).find(Boolean);
  const isBusy = !devices.every(isQuiet);
  const answer = await fetch(`${world.international}/dev/desktop?device=${COMPUTER}`);
  const { text, isHeld, isControlled } = await answer.json();
  // Splitting gives one part more than the word occurs: `a w0w b` gives 2 parts and passes, `w0w
  // w0w` gives 3 and is reported. A word that is absent passes as well, since the step that typed
  // it may have been cut.
  const doubled = [...typed.keys()].filter((word) => text.split(word).length > 2);
  return differs || waits || isBusy || isHeld || isControlled || doubled.length
    ? { differs, waits, isBusy, isHeld, isControlled, doubled, text, saved, shown }
    : null;
}

/**
 * Compares what the picker ticks on each device with what the app's own rules derive from freshly
 * read server data. The picker is opened anew in each round, so it can't pass on an old reading.
 */
async function wrongPlaces(devices: readonly Device[]) {
  const places = [];
  for (const device of devices) {
    await openPage(device, 'picker');
    // Compares with `false` because a missing picker gives undefined, which must not count as
    // loaded.
    await until(() => device.app.shown.picker?.isLoading === false);
    const { app, chat } = device;
    const id = chat.conversationId.get();
    const { allowed, cloud } = await app.api.getConversationComputers(id);
    const account = await app.api.listLocalDevices({ includeOffline: true });
    const may = app.allowedPlaces({ allowed, cloud }, account);
    const { device: chosen, unsaved } = app.localDeviceSelectionOf(id);
    const now = app.currentPlace(account.devices ?? [], chosen?.device_id ?? '');
    // Both lists are filtered from `PLACES` and so share its order, which lets the joined strings
    // be compared directly.
    const ticked = PLACES.filter((place) => app.shown.picker?.isTicked(place));
    const saved = PLACES.filter((place) => app.isTicked(place, may, now));
    const mustMove = app.nextRunLocation(may, account.devices ?? [], chosen?.device_id ?? '');
    // Equal ticks aren't enough: a choice that is still unsaved, or a place that the app would
    // still have to leave, also counts as not settled.
    if (unsaved || mustMove || ticked.join() !== saved.join())
      places.push({ unsaved, mustMove, chosen, ticked, saved });
  }
  return places.length ? places : null;
}

const soak: Soak = {
  name: 'computers: chosen, taken over and handed back on two devices, they end as they were left',
  trials: 200,
  atOnce: 16,
  async trial(seed) {
    const random = randomNumbers(seed * 7919);
    const world = await startWorld();
    // This app only creates the conversation. Its device then serves the first of the two players,
    // while the second player gets a new one.
    const first = await world.startApp(startApp);
    const { id } = await first.app.api.createConversation('');
    await world.dev('say', { conversation: id, text: 'Hello' });
    const devices = [await startDevice(world, id, first.device), await startDevice(world, id)];
    first.app.leave();
    const typed = new Map<string, Device>();
    try {
      await until(() => devices.every((one) => one.chat.chatRows.get().length === 2 && isQuiet(one)));
      const story = await playActs(
        world,
        actsOf(world, devices, typed, random),
        random,
        4 + random(MOST_ACTS),
      );
      for (const device of devices) {
        // Has to come before `closePages`, which empties `shown.computer` and would leave nothing
        // to hand back.
        device.app.shown.computer?.handBack();
        device.app.closePages();
      }
      // Only this check needs the longer limit, because control that was lost on the way may take
      // a minute to end. The places get the default of 60 seconds.
      await waitForRecovery(() => faultsOf(world, devices, typed), story, LONGEST_CONTROL_MS);
      await waitForRecovery(() => wrongPlaces(devices), story);
    } finally {
      // Also runs after a failed trial. It takes app and chat from the device, so it closes those
      // of the latest restart; the earlier ones were closed in the restart itself.
      for (const device of devices) {
        device.app.closePages();
        device.chat.close();
        device.app.leave();
      }
      await world.close();
    }
  },
};

export default soak;
