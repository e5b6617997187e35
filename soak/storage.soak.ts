/*
 * Writes messages with files, chat histories and query snapshots while the app dies at a random
 * step, then starts it again on the same storage and checks what is left. Each kind of operation
 * has a counter whose number goes into the data: `asked` rises before the write, and `accepted`
 * takes the number once the write has resolved. From these two, `checkStored` knows what must and
 * what may be there. Storage is reset once per trial, so each run builds on the ones before.
 */
import assert from 'node:assert/strict';
import type { Soak } from '../scripts/soak';
import { crashAfterSteps, hasCrashed } from '../test/device';
import { outboxRow } from '../test/outboxRow';
import { resetFileSystem } from '../test/platform/files/fileSystem';
import { resetKeyValueStorage } from '../test/platform/storage/keyValueStorage';
import { randomNumbers } from '../test/randomNumbers';
import { restartApp } from '../test/restartApp';

const RUNS = 6;
const OPERATIONS = 40;
const MOST_STEPS = 120;

/** Starts the app on the device that earlier runs have used. */
function startApp() {
  // The modules are required after the restart and not imported above, as an import would serve
  // all runs with one copy and its memory.
  restartApp();
  const messageFiles: typeof import('../src/cache/messages/messageFiles') = require('../src/cache/messages/messageFiles');
  const outboxStore: typeof import('../src/cache/outbox/outboxStore') = require('../src/cache/outbox/outboxStore');
  const outboxFiles: typeof import('../src/cache/outbox/outboxFiles') = require('../src/cache/outbox/outboxFiles');
  const cache: typeof import('../src/cache/queryClient') = require('../src/cache/queryClient');
  const snapshot: typeof import('../src/cache/snapshot/persister') = require('../src/cache/snapshot/persister');
  const library: typeof import('@tanstack/react-query-persist-client') = require('@tanstack/react-query-persist-client');
  const files: typeof import('../test/platform/files/fileSystem') = require('../test/platform/files/fileSystem');
  const phases: typeof import('../test/platform/system/appState') = require('../test/platform/system/appState');
  const options = { queryClient: cache.queryClient, persister: snapshot.persister };
  return {
    ...messageFiles,
    ...outboxFiles,
    ...files,
    ...phases,
    queryClient: cache.queryClient,
    outbox: outboxStore.openOutbox('me', 'chat'),
    saveSnapshot: () => library.persistQueryClientSave(options),
    restoreSnapshot: () => library.persistQueryClientRestore(options),
  };
}

type App = ReturnType<typeof startApp>;

/** Numbers of written messages. Accepted ones must still be there; those only asked for may be. */
type Written = { accepted: number[]; asked: number };

async function writeMessage(app: App, number: number) {
  const source = `file:///data/app/cache/${number}.txt`;
  await app.writeText(source, `file of ${number}`);
  const picked = { uri: source, name: 'note.txt', mime: 'text/plain', isImage: false };
  const files = await app.persistOutboxFiles(`q${number}`, [picked]);
  // Getting the picked file back unchanged counts as a failure, so the message isn't taken as
  // accepted.
  if (files[0] === picked) throw new Error('The file could not be kept');
  await app.outbox.update((items) => [...items, outboxRow(`q${number}`, { files })]);
}

/**
 * The length tells the states apart: operation 3 stores `m0` to `m2`, so three messages found mean
 * the third history.
 */
const historyOf = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: `m${index}`,
    is_user: true,
    content: 'x',
    timestamp: 1_700_000_000 + index,
  }));

async function storeHistory(app: App, count: number) {
  // An app that goes to the background writes at once instead of after its debounce.
  setImmediate(() => {
    app.setAppPhase('background');
    app.setAppPhase('active');
  });
  // The write begins before the callback above runs, because `setImmediate` waits until the
  // current code has finished.
  await app.writeCachedAiMessages('chat', historyOf(count), { complete: true });
}

async function storeAnswer(app: App, number: number) {
  app.queryClient.setQueryData(['bots'], number);
  await app.saveSnapshot();
}

/**
 * The order matters: `written` uses the same indexes, and `checkStored` takes its three parts in
 * this order.
 */
const operations = [writeMessage, storeHistory, storeAnswer];

/** Of an overwritten value, the last accepted state or a later one must remain. */
function assertNewest(what: string, found: number, { accepted, asked }: Written) {
  // The 0 covers the case that nothing was accepted. With 1 and 3 accepted and 4 asked for, 3 and
  // 4 pass, while 2 and 5 fail.
  const least = Math.max(0, ...accepted);
  assert(found >= least && found <= asked, `${what}: ${found}, accepted ${least}, asked for ${asked}`);
}

async function checkStored(app: App, [messages, history, answers]: readonly Written[]) {
  const items = await app.outbox.update((all) => all);
  const waiting = new Set(items.map(({ id }) => id));
  for (const number of messages?.accepted ?? []) {
    assert(waiting.has(`q${number}`), `Message ${number} is lost`);
  }
  // Goes through all items found, accepted or not: a message in the outbox must have its file.
  // Message `q12` needs the text `file of 12`.
  for (const { id, files } of items) {
    assert.equal(await app.readText(files[0]?.uri ?? ''), `file of ${id.slice(1)}`);
  }
  const stored = await app.readCachedAiMessages('chat');
  if (history) assertNewest('messages of the history', stored.length, history);
  await app.restoreSnapshot();
  if (answers) assertNewest('answer', app.queryClient.getQueryData<number>(['bots']) ?? 0, answers);
}

async function trial(seed: number) {
  const random = randomNumbers(seed);
  const written = operations.map((): Written => ({ accepted: [], asked: 0 }));
  restartApp();
  resetFileSystem();
  resetKeyValueStorage();

  for (let run = 0; run < RUNS; run += 1) {
    const app = startApp();
    // Checked before the next crash is set, so that the check itself isn't cut short.
    await checkStored(app, written);
    crashAfterSteps(random(MOST_STEPS));
    const underWay: Promise<void>[] = [];
    for (let step = 0; step < OPERATIONS && !hasCrashed(); step += 1) {
      const kind = random(operations.length);
      const [kept, operation] = [written[kind], operations[kind]];
      if (!kept || !operation) continue;
      kept.asked += 1;
      const number = kept.asked;
      const done = operation(app, number).then(() => {
        kept.accepted.push(number);
      });
      // An operation may fail only when the app has crashed; an error before that fails the trial.
      underWay.push(done.catch((error: unknown) => assert(hasCrashed(), String(error))));
      // Two times out of three the next operation waits for this one; otherwise they overlap.
      if (random(3)) await underWay.at(-1);
    }
    await Promise.all(underWay);
    app.queryClient.clear();
  }
  // The loop checks only at the start of a run, so the last run needs one more start.
  const last = startApp();
  await checkStored(last, written);
  last.queryClient.clear();
}

const soak: Soak = { name: 'messages, unsent messages and answers when the app dies while writing', trial };

export default soak;
