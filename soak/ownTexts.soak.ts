/*
 * Lets two devices write the same project instructions and profile entry and rename the same chat,
 * while requests fail, sessions end and apps restart. Each written word is unique and remembered:
 * in the end the server must hold them all, both devices must show the same texts and title, and
 * neither may have asked a needless question. `save` answers the app's questions during the play,
 * and `faultsOf` later saves what is left and compares until nothing is wrong. Saves, restarts and
 * session ends go through one queue, so they never overlap between devices.
 */
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';
import type { Soak } from '../scripts/soak';
import { SEEDED_PROJECTS } from '../service/projects/seedIds';
import { startClient, until } from '../test/accountClient';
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
import { withSessionEnds } from './withSessionEnds';

/**
 * Added to a base of 4, so a trial plays 4 to 17 acts.
 */
const MOST_ACTS = 14;
const PROJECT = SEEDED_PROJECTS[0] ?? '';
const PLACES = ['project', 'entry'] as const;
type Place = (typeof PLACES)[number];

async function startApp(origin: string) {
  const app = withSessionEnds(await startClient(origin));
  const screen: typeof import('./ownTextsScreen') = require('./ownTextsScreen');
  const drafts: typeof import('../src/composer/drafts/composerDrafts') = require('../src/composer/drafts/composerDrafts');
  const changes: typeof import('../src/chat/menus/threadChanges') = require('../src/chat/menus/threadChanges');
  const titles: typeof import('../src/conversations/threads/unsavedTitles') = require('../src/conversations/threads/unsavedTitles');
  // Has to finish before `showTexts` in the next line, so that the texts are first shown with the
  // restored drafts in place.
  await drafts.restoreComposerDrafts();
  return { ...app, ...screen, ...changes, ...titles, hide: screen.showTexts(PROJECT) };
}
type Device = {
  kept: LifeDevice;
  app: Awaited<ReturnType<typeof startApp>>;
  /** The last instructions that were sent from this device. */
  sent?: string;
  /** A text about which the app asked "keep both?" without a reason. */
  needless?: string;
};

/** The devices take turns: two that save in the same moment can't know of each other. */
type Account = {
  devices: readonly Device[];
  chat: string;
  words: Set<string>;
  runInTurn: ReturnType<typeof createQueue>;
};

async function startDevice(world: World, as?: LifeDevice): Promise<Device> {
  const { app, device } = await world.startApp(startApp, as);
  return { kept: device, app };
}

const isShown = ({ app }: Device) => app.shown.project && app.shown.entry;

/** Keeps both texts whenever the app asks. It must not ask about a text that was written on this device. */
async function save(device: Device, place: Place) {
  const { shown } = device.app;
  // Taken before saving, because the field may hold something else afterwards, and `sent` has to
  // be the text that was saved.
  const { text } = shown[place] ?? {};
  await shown[place]?.save();
  await until(() => !shown[place]?.busy);
  // The question is followed up only for the instructions; saving the entry ends here.
  if (place === 'entry' || !shown.project) return;
  const { asks, saved, join } = shown.project;
  if (!asks) {
    device.sent = text;
    return;
  }
  // If the server's text is the one this device sent last, nobody else has changed it, and the
  // question had no reason. The texts are joined all the same, so the play can go on.
  if (saved === device.sent) device.needless = text;
  join();
}

function actsOf(world: World, { devices, chat, words, runInTurn }: Account, random: Random): Acts {
  const write = (place: Place) => async (device: Device) => {
    const { shown } = device.app;
    // The number is the size of the set, and the word is added before anything is awaited, so two
    // writes can't get the same one.
    const word = `w${words.size}w`;
    const text = `${shown[place]?.text}\n${word}`;
    words.add(word);
    shown[place]?.write(text);
    // Waits until the field shows the text, as a user would before pressing a button.
    await until(() => shown[place]?.text === text);
  };
  const acts: Record<string, (device: Device) => unknown> = {
    'write about the project': write('project'),
    'write about oneself': write('entry'),
    'save the instructions': (device) => runInTurn(() => save(device, 'project')),
    'save the entry': (device) => runInTurn(() => save(device, 'entry')),
    // Not awaited, so renames can overlap with each other and with other acts. A refused rename is
    // no fault in itself: `faultsOf` only asks that both devices show the same title.
    rename({ app }) {
      const thread = { id: chat, kind: 'chat', title: app.shown.titles.get(chat) };
      void app.renameThread(app.queryClient, thread, `name ${random(1_000_000)}`, () => {}).catch(() => {});
    },
    async 'away for a moment'({ app }) {
      app.setAppPhase('background');
      await pause(random(300));
      app.setAppPhase('active');
    },
    'pages read anew': ({ app }) => void app.queryClient.invalidateQueries(),
    'session ended': (device) =>
      runInTurn(async () => {
        await device.app.endSession(device.app.hide);
        // `showTexts` returns a new function to hide the page. It has to replace the used one, or
        // the next restart would leave this page mounted.
        device.app.hide = device.app.showTexts(PROJECT);
        await until(() => isShown(device));
      }),
    'app restarted': (device) =>
      runInTurn(async () => {
        // The app gets a moment in the background before it is marked dead. Words that were
        // written but not saved must survive this, since they stay in the set that `faultsOf`
        // checks.
        device.app.setAppPhase('background');
        await pause(100);
        device.kept.dead = true;
        device.app.hide();
        device.app.leave();
        void device.app.session.clear().catch(() => {});
        // `sent` is named explicitly because `Object.assign` would otherwise keep the old value,
        // and the new app would be judged by what the former one sent. `needless` does stay, so a
        // finding outlives the restart.
        Object.assign(device, await startDevice(world, device.kept), { sent: undefined });
        await until(() => isShown(device));
      }),
  };
  const trouble = troubleIn(world);
  const changes = [
    { path: '/projects/*', method: 'PATCH' },
    { path: '/memory/topics/*', method: 'PUT' },
    { path: `/conversations/${chat}/*` },
  ];
  // Called while the acts are built, so "change cut" hits the same kind of request throughout a
  // trial, and another seed may pick another kind.
  const one = () => changes[random(changes.length)];
  return {
    ...byEach(devices, acts),
    ...Object.fromEntries([
      trouble('change cut', { ...one(), drop: true }),
      trouble('answer cut', { ...one(), drop: 1 }),
      trouble('change late', { ...one(), delayMs: random(1500) }),
      trouble('change refused', { ...one(), status: 503 }),
      trouble('page unread', { path: '/projects/*', method: 'GET', status: 500 }),
      trouble('memory late', { path: '/memory', method: 'GET', delayMs: random(1500) }),
    ]),
  };
}

/**
 * Each call reads the pages anew and saves texts that are still being written. That moves the
 * devices towards each other: one joins and saves, and the other reads the result in this round or
 * the next. A failed request rejects, which `waitForRecovery` treats as a fault to try again.
 */
async function faultsOf({ devices, chat, words, runInTurn }: Account) {
  for (const device of devices) {
    await device.app.queryClient.invalidateQueries();
    for (const place of PLACES) {
      if (device.app.shown[place]?.isWriting) await runInTurn(() => save(device, place));
    }
  }
  const api = devices[0]?.app.api;
  const { instructions } = (await api?.getProject(PROJECT)) ?? {};
  const entry = (await api?.getMemory(null))?.you?.find(({ id }) => id === 'profile')?.text;
  const saved = [instructions, entry];
  // A word may stand in either text. With `w0w` in the instructions, `w2w` in the entry and three
  // words written, `w1w` is lost.
  const lost = [...words].filter((word) => !saved.join('\n').includes(word));
  const texts = devices.map(({ app }) => [
    app.shown.project?.text,
    app.shown.entry?.text,
    app.shown.titles.get(chat),
  ]);
  // Each device's texts become one string, so equal devices leave a single entry in the set.
  const differs = new Set(texts.map((one) => one.join('\n\n'))).size > 1;
  const isWriting = devices.some(({ app }) => PLACES.some((place) => app.shown[place]?.isWriting));
  const needless = devices.flatMap((device) => device.needless ?? []);
  return lost.length || needless.length || differs || isWriting
    ? { lost, needless, isWriting, saved, texts }
    : null;
}

const soak: Soak = {
  name: 'texts of an account that two devices write, and the names of its chats',
  trials: 200,
  atOnce: 10,
  async trial(seed) {
    const random = randomNumbers(seed * 7919);
    const world = await startWorld();
    const devices = [await startDevice(world), await startDevice(world)];
    const [first] = devices;
    const { id: chat = '' } = (await first?.app.api.createConversation('')) ?? {};
    await world.dev('say', { conversation: chat, text: 'Hello' });
    const account: Account = { devices, chat, words: new Set(), runInTurn: createQueue() };
    try {
      // The acts need both fields and the chat's title: a write extends the text that is shown,
      // and a rename starts from the known title.
      await until(() => devices.every((device) => isShown(device) && device.app.shown.titles.has(chat)));
      const story = await playActs(world, actsOf(world, account, random), random, 4 + random(MOST_ACTS));
      await waitForRecovery(() => faultsOf(account), story, 20_000);
    } finally {
      for (const { app } of devices) {
        // Hides the page of the current app, which after a restart or an ended session is no
        // longer the first one.
        app.hide();
        app.leave();
      }
      await world.close();
    }
  },
};

export default soak;
