/*
 * Lets two people on three devices write, send files, delete and restart in one room while
 * requests fail, then waits until nothing is lost or doubled. `sitDown` gives each `Person` an app
 * and an open room, and `actsOf` lists what they and the network can do. New texts and files carry
 * a mark of their own; `faultsOf` looks for these on the server and compares the result with the
 * screens, and `brokenFiles` checks contents afterwards. Acts replace the app or room inside a
 * `Person`, so the object itself stays the same.
 */
import { isDeepStrictEqual } from 'node:util';
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import { SEEDED_ROOMS } from '../service/rooms/state';
import { bodyOf } from '../src/rooms/messages/messageBody';
import type { RoomMessage } from '../src/rooms/messages/roomRecords';
import { randomNumbers } from '../test/randomNumbers';
import { startRoomClient } from '../test/roomClient';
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

const ROOM = SEEDED_ROOMS.ben;
const PATH = `/rooms/${ROOM}`;
/**
 * Comes on top of a base of 4: `random(10)` makes a trial 4 to 13 acts long.
 */
const MOST_ACTS = 10;

async function startApp(origin: string, account: string) {
  const app = withSessionEnds(await startRoomClient(origin, account), account);
  // Required after the client has started, so that the action belongs to the modules of this app.
  const actions: typeof import('../src/rooms/actions/messageActions') = require('../src/rooms/actions/messageActions');
  return { ...app, quoteMessage: actions.quoteMessage };
}
type App = Awaited<ReturnType<typeof startApp>>;

type Person = { account: string; device: LifeDevice; app: App; room: ReturnType<App['open']> };

async function sitDown(world: World, account: string, as?: LifeDevice): Promise<Person> {
  const { app, device } = await world.startApp((origin) => startApp(origin, account), as);
  return { account, device, app, room: app.open(ROOM) };
}

/** Android ends apps in the background. */
async function restart(world: World, person: Person) {
  const { app, room, device, account } = person;
  app.setAppPhase('background');
  await pause(100);
  device.dead = true;
  room.close();
  app.leave();
  void app.session.clear().catch(() => {});
  // Fills the same object, because `people` and the acts hold on to it. The device goes along, so
  // that the new app starts where the old one ran.
  Object.assign(person, await sitDown(world, account, device));
}

/** Every text and file in the room holds a unique word. */
const marksIn = (text: string) => text.match(/\bw\d+w\b/g) ?? [];

/** `deleted`: words of messages that somebody has hidden on their side. */
type Marks = { written: Set<string>; deleted: Set<string> };

function actsOf(world: World, people: readonly Person[], { written, deleted }: Marks, random: Random): Acts {
  const newMark = () => {
    // `written` only grows, so its size gives a new number each time: `w0w`, then `w1w`.
    const mark = `w${written.size}w`;
    written.add(mark);
    return mark;
  };
  const makeFile = async ({ app }: Person, ending: string) => {
    const mark = newMark();
    const name = `${mark}.${ending}`;
    const uri = `${app.cacheFolder}${name}`;
    // The content is the bare mark, which `brokenFiles` later compares with the download.
    await app.writeText(uri, mark);
    return { mark, name, uri };
  };
  const say = ({ app, room }: Person) => {
    // Adds to what the draft still holds, so that words left there aren't overwritten: `w3w`
    // becomes `w3w w4w`.
    app.changeRoomDraft(room, { text: `${room.draft.get().text} ${newMark()}`.trim() });
    // Not awaited, so that the next act can fall into the middle of sending.
    void app.send(room);
  };
  // `text` and `more text` are one act under two names, since an object holds a key only once.
  const acts: Record<string, (person: Person) => unknown> = {
    text: say,
    'more text': say,
    answer(person) {
      const saved = person.room.snapshot.get().messages.filter(({ delivery }) => !delivery);
      // Without a saved message there is nothing to quote, and the act sends plain text.
      const quoted = saved[random(saved.length)];
      if (quoted) person.app.quoteMessage(person.room, quoted, 'As you said');
      say(person);
    },
    delete({ app, room }) {
      const { messages } = room.snapshot.get();
      const message = messages[random(messages.length)];
      // A message on its way is left alone. A failed one can be deleted, and its words then count
      // as deleted too.
      if (!message || message.delivery?.status === 'sending') return;
      // A recording that isn't sent yet has its words in `delivery`.
      for (const mark of marksIn(JSON.stringify(message))) deleted.add(mark);
      // The words were noted before this request, so a deletion that is cut off can't make them
      // count as lost.
      void app.deleteMessages(room, [message.id]);
    },
    async file(person) {
      const { name, uri } = await makeFile(person, 'txt');
      void person.app.stageFiles(person.room, [{ uri, name, mime: 'text/plain', isImage: false }]);
    },
    async voice(person) {
      const { mark, uri } = await makeFile(person, 'wav');
      // The transcript is the mark itself, so a recording is found by its words just as a text is.
      // Its file holds the same mark.
      const take = { uri, durationSec: 3, transcript: mark, transcriptDone: Promise.resolve(mark) };
      void person.app.sendVoiceTake(person.room, take);
    },
    async 'away for a moment'({ app }) {
      app.setAppPhase('background');
      await pause(random(300));
      app.setAppPhase('active');
    },
    'room opened anew'(person) {
      person.room.close();
      person.room = person.app.open(ROOM);
    },
    'app restarted': (person) => restart(world, person),
    async 'session ended'(person) {
      await person.app.endSession(person.room.close);
      // The room from before belongs to the ended session, so the person needs a new one.
      person.room = person.app.open(ROOM);
    },
  };
  const trouble = troubleIn(world);
  // The random delays and kinds of cuts below are drawn once, when the list is made, and stay the
  // same for the whole trial.
  const post = { path: `${PATH}/messages`, method: 'POST' };
  return {
    ...byEach(people, acts),
    ...Object.fromEntries([
      trouble('message cut', { ...post, drop: true }),
      trouble('answer cut', { ...post, drop: 1 }),
      trouble('message late', { ...post, delayMs: random(1500) }),
      trouble('message refused', { ...post, status: 503 }),
      trouble('file cut', { path: `${PATH}/attachments`, method: 'POST', drop: random(2) ? true : 1 }),
      trouble('deletion cut', { path: `${PATH}/messages/hide`, drop: random(2) ? true : 1 }),
      trouble('room unread', { path: `${PATH}/messages`, method: 'GET', status: 500 }),
      trouble('room late', { path: `${PATH}/messages`, method: 'GET', delayMs: random(1500) }),
      trouble('stream cut', { path: `${PATH}/stream`, drop: random(2000) }),
    ]),
  };
}

/**
 * Takes at most one step per call, and `faultsOf` calls it at each look, so leftovers go out bit
 * by bit. It waits while something is under way, then retries a failed message, then a failed
 * upload. The draft is sent only when neither is left.
 */
function sendWhatIsLeft({ app, room }: Person) {
  if (room.delivering.get() || room.isUploading) return;
  const failed = room.snapshot.get().messages.find(({ delivery }) => delivery?.status === 'failed');
  if (failed) return void app.deliver(room, failed);
  for (const [uri, { status }] of room.uploads.get()) {
    if (status === 'failed') return void app.retryUpload(room, uri);
  }
  void app.send(room);
}

/**
 * Makes one line per message, so that lists can be compared in order. A delivery status becomes
 * part of the line, which keeps an unsent message from matching a saved one without a status.
 */
const shownOf = (message: RoomMessage) => {
  const { quote, body } = bodyOf(message);
  const files = (message.attachments ?? []).map(({ name }) => name);
  const words = body.kind === 'voice' ? `voice ${body.note.text}` : message.content;
  return [message.user_id, quote?.mid, words, ...files, message.delivery?.status].filter(Boolean).join(' ');
};

async function faultsOf(people: readonly Person[], { written, deleted }: Marks) {
  // What this sets going may show only at a later look, so faults found right after it aren't
  // final.
  for (const person of people) sendWhatIsLeft(person);
  const saved = await Promise.all(
    people.map(async ({ app }) => ((await app.api.getRoomMessages(ROOM, {})).messages ?? []).map(shownOf)),
  );
  // Within one message a mark counts once, so a word and a file name that share it are no double.
  // `doubled` finds marks that two messages hold.
  const said = saved.map((lines) => lines.flatMap((line) => [...new Set(marksIn(line))]));
  // One reader without the mark is enough to call it lost. Deleted marks are excused for everyone,
  // though they are hidden on one side only.
  const lost = [...written].filter(
    (mark) => !deleted.has(mark) && said.some((marks) => !marks.includes(mark)),
  );
  // A mark is doubled where its first place is a different one: `w0w`, `w1w`, `w0w` gives `w0w`,
  // from place 2.
  const doubled = said.flatMap((marks) => marks.filter((mark, place) => marks.indexOf(mark) !== place));
  const shown = people.map(({ room }) => room.snapshot.get().messages.map(shownOf));
  // Words or files left in a draft were never sent, which the comparison of messages alone
  // wouldn't tell.
  const drafts = people.map(({ room }) => room.draft.get()).filter(({ text, files }) => text || files.length);
  return lost.length || doubled.length || drafts.length || !isDeepStrictEqual(shown, saved)
    ? { lost, doubled, drafts, saved, shown }
    : null;
}

/** Files and recordings whose content isn't what their sender gave. */
async function brokenFiles({ app }: Person, { international }: World) {
  const { messages } = await app.api.getRoomMessages(ROOM, {});
  const files = (messages ?? []).flatMap((message: RoomMessage) => {
    const { body } = bodyOf(message);
    // A file's name tells its content: `w5w.txt` has to hold `w5w`. A recording is judged by the
    // text of its note instead.
    const own = (message.attachments ?? []).map(({ id, name }) => ({ id, mark: marksIn(name ?? '')[0] }));
    return body.kind === 'voice' ? [...own, { id: body.note.att, mark: body.note.text }] : own;
  });
  const headers = { Authorization: `Bearer ${app.session.getAccessToken()}` };
  const found = await Promise.all(
    files.map(async ({ id, mark }) => {
      const answer = await fetch(`${international}/api${PATH}/attachments/${id}`, { headers });
      const content = await answer.text();
      // The status isn't looked at; a refused download counts as broken because its body isn't the
      // mark.
      return content === mark ? [] : [{ mark, content }];
    }),
  );
  const broken = found.flat();
  return broken.length ? broken : null;
}

const soak: Soak = {
  name: 'rooms: what two people give each other is there once, on every device',
  trials: 200,
  atOnce: 6,
  async trial(seed) {
    const random = randomNumbers(seed * 7919);
    const world = await startWorld();
    const people: Person[] = [];
    // Two devices for one account and one for the other, so messages have to reach both a person's
    // own second device and somebody else.
    for (const account of ['anna', 'anna', 'ben'])
      people.push(await sitDown(world, `${account}@example.com`));
    try {
      const marks: Marks = { written: new Set(), deleted: new Set() };
      const story = await playActs(
        world,
        actsOf(world, people, marks, random),
        random,
        4 + random(MOST_ACTS),
      );
      await waitForRecovery(() => faultsOf(people, marks), story);
      // Runs after the first check has passed, when drafts are empty and the screens agree with
      // the server, so files still on their way aren't taken for broken ones.
      await waitForRecovery(async () => people[0] && brokenFiles(people[0], world), story, 0);
    } finally {
      // `people` holds the apps as they are after restarts, so these are the ones to close. The
      // world goes last, since they still run against it.
      for (const { app, room } of people) {
        room.close();
        app.leave();
      }
      await world.close();
    }
  },
};

export default soak;
