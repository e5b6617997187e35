import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import type { OutboxRow } from '../src/cache/outbox/outboxRow';
import { changeDraft } from '../src/chat/draft/draft';
import type { ChatRow } from '../src/conversations/transcript/chatRow';
import { fromHistory } from '../src/conversations/transcript/historyRows';
import { until } from '../test/accountClient';
import { type ChatClient, startChatClient } from '../test/chatClient';
import { changeDevice } from '../test/device';
import { randomNumbers } from '../test/randomNumbers';
import { type SoakService, startSoakService } from './soakService';
import { withSessionEnds } from './withSessionEnds';

const CHARACTERS_PER_SECOND = 2000;
const LOOK_MS = 500;
/** Replies that hold messages back take half a minute each, one after another. */
const MOST_LOOKS = 200;
const STEPS = 14;
/** Drafts are stored within a second. */
const STORED_AFTER_MS = 1100;
const PROMPTS = ['', '', '', ' demo hold', ' demo tools', ' demo drop', ' demo refuse', ' demo lost'];

async function startApp(origin: string) {
  const app = withSessionEnds(await startChatClient(origin));
  const drafts: typeof import('../src/composer/drafts/composerDrafts') = require('../src/composer/drafts/composerDrafts');
  const outboxes: typeof import('../src/cache/outbox/outboxStore') = require('../src/cache/outbox/outboxStore');
  const readiness: typeof import('../src/chat/sending/readyToSend') = require('../src/chat/sending/readyToSend');
  const gone: typeof import('../src/chat/leaving/goneChat') = require('../src/chat/leaving/goneChat');
  const attached: typeof import('../src/chat/draft/attachmentActions') = require('../src/chat/draft/attachmentActions');
  const files: typeof import('../test/platform/files/fileSystem') = require('../test/platform/files/fileSystem');
  const rescue: typeof import('../src/chat/leaving/rescueUnsentMessages') = require('../src/chat/leaving/rescueUnsentMessages');
  const unseen: typeof import('../src/chat/sendWithoutScreen') = require('../src/chat/sendWithoutScreen');
  const { createToasts }: typeof import('../src/ui/notices/toasts') = require('../src/ui/notices/toasts');
  const {
    threadsQuery,
  }: typeof import('../src/conversations/threads/threadsQuery') = require('../src/conversations/threads/threadsQuery');
  const toast = createToasts();
  rescue.rescueUnsentMessages((id) => unseen.sendOutboxOf(id, toast));
  unseen.sendQuestionsOfClosedChats(toast);
  /** As the drawer does. */
  const readThreads = () => app.queryClient.fetchQuery({ ...threadsQuery, staleTime: 0 });
  return { ...app, ...drafts, ...outboxes, ...readiness, ...gone, ...attached, ...files, readThreads };
}
type App = Awaited<ReturnType<typeof startApp>>;

type Opened = ReturnType<ChatClient['open']>;
type Random = (below: number) => number;
type Life = {
  service: SoakService;
  device: ReturnType<typeof changeDevice>;
  app: App;
  other: App;
  /** Set while an app starts: modules are loaded for one app at a time, so nothing else happens meanwhile. */
  starting: Promise<unknown> | null;
  chats: string[];
  open: Opened;
  /** A new chat on the other device, in which somebody has begun to write. */
  untouched: Opened;
  /** The chat of each typed text, by its mark. */
  written: Map<string, string>;
  typedAt: Map<string, number>;
  /** Marks of texts that the user has removed or replaced: they may be gone. */
  givenUp: Set<string>;
  /** Marks written on the other device, which may lose its chat before it can send them. */
  ofOther: Set<string>;
  /** Texts that another user of the device has seen. */
  strayed: string[];
  log: string[];
  pending: Promise<unknown>[];
};

const UNTOUCHED_TEXT = 'In the middle of';

/** A guest's draft, which must stay in the guest's composer. */
const GUEST_TEXT = 'g0g';

const marksIn = (text: string) => text.match(/\bw\d+w\b/g) ?? [];

type Message = {
  text?: string;
  files?: readonly { name: string }[];
  blocks?: ChatRow['attachments'];
  attachments?: ChatRow['attachments'];
};
/** Each text and each file has a unique mark. */
const marksOf = ({ text = '', files = [], blocks = [], attachments = [] }: Message) =>
  marksIn([text, ...[...files, ...blocks, ...attachments].map(({ name }) => name)].join(' '));

let world: Promise<SoakService> | null = null;
const begun = () => {
  world ??= startSoakService(CHARACTERS_PER_SECOND);
  return world;
};
export async function end() {
  await (await begun()).close();
}

function write(life: Life, chat: Opened, random: Random) {
  const mark = `w${life.written.size}w`;
  life.written.set(mark, chat.conversationId.get());
  life.typedAt.set(mark, Date.now());
  const before = chat.draft.get().text;
  life.log.push(`  ${mark} in ${chat.conversationId.get()}`);
  changeDraft(chat, { text: `${before}${before && ' '}${mark}${PROMPTS[random(PROMPTS.length)]}` });
  return mark;
}

async function attach(life: Life, random: Random) {
  const { app, open: chat } = life;
  const mark = `w${life.written.size}w`;
  life.written.set(mark, chat.conversationId.get());
  life.log.push(`  file ${mark} for ${chat.conversationId.get()}`);
  const isImage = random(3) === 0;
  const [name, mime] = isImage ? [`${mark}.png`, 'image/png'] : [`${mark}.txt`, 'text/plain'];
  const uri = `${app.cacheFolder}${name}`;
  await app.writeText(uri, mark);
  life.typedAt.set(mark, Date.now());
  app.addPicked(chat, [{ uri, name, mime, isImage }]);
}

/** Names of drafts that belong to no chat yet, or no longer. */
const newDraftNames = ({ app, open }: Life) =>
  app.draftNamesOf(open.user.id).filter((name) => /^(new$|loose-)/.test(name));

/** Drafts typed a moment ago, which need not be stored yet. */
function justTyped(life: Life): readonly string[] {
  const { app, open, chats, typedAt } = life;
  return [...chats, ...newDraftNames(life)]
    .flatMap((id) => marksOf(app.readComposerDraft(open.user.id, id) ?? {}))
    .filter((mark) => Date.now() - (typedAt.get(mark) ?? 0) < STORED_AFTER_MS);
}

const waitingIn = ({ app, open }: Life) => app.chatOutbox(open).state.get().items;

/** What users, their other devices and the network do, and how often. */
type Step = readonly [name: string, weight: number, act: (life: Life, random: Random) => unknown];

const PATHS = [
  '/session/run',
  '/session/steer',
  '/session/*',
  '/conversations/*',
  '/session/cancel-by-conversation',
  '/session/regenerate',
  '/conversations/*/streaming-status',
  '/session/join-stream/*',
  '/conversations/*/messages',
  '/sandbox/*',
];

const STEPS_OF_USERS: readonly Step[] = [
  [
    'send',
    10,
    (life, random) => {
      write(life, life.open, random);
      return life.app.send(life.open);
    },
  ],
  ['type', 2, (life, random) => void write(life, life.open, random)],
  ['attach', 3, attach],
  [
    'send a file',
    5,
    async (life, random) => {
      const { app, open } = life;
      await attach(life, random);
      if (random(2)) write(life, open, random);
      return app.send(open);
    },
  ],
  [
    'remove a file',
    1,
    ({ app, open, givenUp }) => {
      const [file] = open.draft.get().files;
      if (!file) return;
      for (const mark of marksIn(file.name)) givenUp.add(mark);
      app.removeStaged(open, 0);
    },
  ],
  [
    'reopen',
    2,
    (life) => {
      life.open.close();
      life.open = life.app.open(life.open.conversationId.get());
    },
  ],
  [
    'other chat',
    3,
    (life) => {
      const next = life.chats.find((id) => id !== life.open.conversationId.get());
      life.open.close();
      life.open = life.app.open(next ?? '');
    },
  ],
  ['stop', 2, (life) => life.app.stop(life.open)],
  [
    'regenerate',
    2,
    (life) => {
      const reply = life.open.chatRows.get().findLast(({ role }) => role === 'assistant');
      return reply && life.app.regenerate(life.open, reply.id);
    },
  ],
  [
    'edit question',
    2,
    (life) => {
      const rows = life.open.chatRows.get();
      const reply = rows.findLast(({ role }) => role === 'assistant');
      if (!reply || life.open.run.get().isLive) return;
      const question = rows.slice(0, rows.indexOf(reply)).findLast(({ role }) => role === 'user');
      for (const mark of marksIn(question?.text ?? '')) life.givenUp.add(mark);
      const mark = `w${life.written.size}w`;
      life.written.set(mark, life.open.conversationId.get());
      life.log.push(`  ${question?.text} becomes ${mark}`);
      return life.app.regenerate(life.open, reply.id, mark);
    },
  ],
  [
    'edit waiting',
    2,
    (life, random) => {
      const items = waitingIn(life);
      const item = items[random(items.length || 1)];
      return item && life.app.editQueued(life.open, item);
    },
  ],
  [
    'cancel an edit',
    2,
    ({ app, open, givenUp }) => {
      const message = app.editedMessage(open);
      if (!message) return;
      const saved = new Set<string>(marksOf(message));
      for (const mark of marksOf(open.draft.get())) if (!saved.has(mark)) givenUp.add(mark);
      app.cancelEdit(open);
    },
  ],
  [
    'send waiting now',
    2,
    (life, random) => {
      const items = waitingIn(life);
      const item = items[random(items.length || 1)];
      return item && life.app.sendQueuedNow(life.open, item);
    },
  ],
  [
    'withdraw waiting',
    2,
    (life, random) => {
      const items = waitingIn(life);
      const item = items[random(items.length || 1)];
      return item && life.app.withdrawQueued(life.open, item);
    },
  ],
  [
    'steer now',
    1,
    (life) => {
      const row = life.open.chatRows.get().findLast(({ metadata }) => metadata?.steer_receipt);
      return row && life.app.steerAction(life.open, row.id, 'now');
    },
  ],
  [
    'steer withdraw',
    2,
    (life) => {
      const row = life.open.chatRows.get().findLast(({ metadata }) => metadata?.steer_receipt);
      return row && life.app.steerAction(life.open, row.id, 'withdraw');
    },
  ],
  [
    'late',
    5,
    (life, random) =>
      life.service.dev('fail', {
        path: PATHS[random(PATHS.length)],
        delayMs: random(2500),
        times: 1 + random(2),
      }),
  ],
  [
    'drop',
    3,
    (life, random) =>
      life.service.dev('fail', { path: PATHS[random(PATHS.length)], drop: random(2) ? true : random(4000) }),
  ],
  [
    'trouble',
    2,
    (life, random) => life.service.dev('fail', { path: PATHS[random(PATHS.length)], status: 503 }),
  ],
  [
    'offline',
    2,
    async (life, random) => {
      life.app.setDefinitelyOffline(true);
      life.pending.push(
        pause(random(1500)).then(() => {
          life.app.setDefinitelyOffline(false);
          life.app.noteReconnect();
        }),
      );
    },
  ],
  [
    'background',
    1,
    async ({ app }, random) => {
      app.setAppPhase('background');
      await pause(random(300));
      app.setAppPhase('active');
    },
  ],
  [
    'other device',
    1,
    (life) => {
      const chat = life.other.open(life.open.conversationId.get());
      const mark = `w${life.written.size}w`;
      life.written.set(mark, chat.conversationId.get());
      life.ofOther.add(mark);
      life.pending.push(
        (async () => {
          await until(() => life.other.readyToSend(chat), 20_000);
          await life.other.send(chat, { text: mark });
        })(),
      );
    },
  ],
  ['list is read', 3, ({ app, other }) => Promise.all([app.readThreads(), other.readThreads()])],
  [
    'chat deleted elsewhere',
    1,
    async (life) => {
      const id = life.open.conversationId.get();
      // Marks of messages in the deleted chat are given up.
      const deleted = await life.service.dev('delete', { conversation: id });
      for (const mark of marksIn(JSON.stringify(deleted))) life.givenUp.add(mark);
      await life.app.rescueTextsOfGoneChat(id);
      life.open.close();
      life.open = life.app.open('new', { temp: '1', draftKey: id });
      const next = await until(() => life.open.createdHere.get() && life.open.conversationId.get(), 20_000);
      await life.service.dev('say', { conversation: next, text: 'Hello' });
      life.log.push(`  goes on in ${next}`);
      life.chats = life.chats.map((chat) => (chat === id ? next : chat));
      for (const [mark, chat] of life.written) {
        if (chat !== id) continue;
        life.written.set(mark, next);
        if (life.ofOther.has(mark)) life.givenUp.add(mark);
      }
    },
  ],
  [
    'session ended',
    1,
    async (life) => {
      const id = life.open.conversationId.get();
      life.app.setDefinitelyOffline(false);
      await life.app.endSession(life.open.close);
      life.open = life.app.open(id);
    },
  ],
  [
    'somebody else signs in',
    1,
    async (life, random) => {
      const id = life.open.conversationId.get();
      life.app.setDefinitelyOffline(false);
      await life.app.endSession(life.open.close, {
        account: 'ben@example.com',
        async visit() {
          const chat = life.app.open('new', { temp: '1' });
          await until(() => life.app.readyToSend(chat), 20_000);
          await pause(random(1000));
          const { messages } = await life.app.api.getMessagesPage(chat.conversationId.get(), 1, 100);
          const found = [
            chat.draft.get(),
            ...life.app.chatOutbox(chat).state.get().items,
            ...chat.chatRows.get(),
          ];
          for (const mark of [...found, ...messages.map(fromHistory)].flatMap(marksOf))
            life.strayed.push(`${mark} came to somebody else`);
          changeDraft(chat, { text: GUEST_TEXT });
          chat.close();
        },
      });
      life.open = life.app.open(id);
    },
  ],
  [
    'restart',
    1,
    async (life) => {
      const id = life.open.conversationId.get();
      for (const mark of justTyped(life)) life.givenUp.add(mark);
      const old = life.device;
      life.device = changeDevice(old);
      old.dead = true;
      life.open.close();
      life.app.leave();
      // The ended app must send nothing more.
      void life.app.session.clear().catch(() => {});
      life.app = await startApp(life.service.international);
      life.open = life.app.open(id);
    },
  ],
];
/** Nothing else happens while one of these runs. */
const WHOLE = ['restart', 'session ended', 'somebody else signs in', 'chat deleted elsewhere'];
const ALL = STEPS_OF_USERS.flatMap((step) => Array.from({ length: step[1] }, () => step));

function storedRows({ device, open }: Life, id: string): readonly OutboxRow[] {
  const texts = device.kept.get('key-value storage');
  const key = `duriv:message-outbox:${encodeURIComponent(open.user.id)}:${id}`;
  return JSON.parse(String((texts instanceof Map && texts.get(key)) || '[]'));
}

/** Where each text is now: sent, in a draft, or among the waiting messages. */
async function placesOf(life: Life) {
  const places: string[] = [];
  const userId = life.open.user.id;
  const draftsOf = (name: string) => [life.app.readComposerDraft(userId, name) ?? []].flat();
  const newDrafts = newDraftNames(life).flatMap(draftsOf);
  for (const id of life.chats) {
    const { messages } = await life.app.api.getMessagesPage(id, 1, 100);
    const elsewhere = life.other.openOutbox(userId, id).state.get().items;
    const waiting = [...storedRows(life, id), ...elsewhere];
    for (const message of messages.map(fromHistory)) {
      const { id: messageId, role, metadata } = message;
      // A message that a reply gave back waits again, at the latest when its chat is opened.
      const isReturned = metadata?.steer_receipt?.delivery === 'returned';
      const isOpen = life.open.conversationId.get() === id;
      if (role !== 'user' || (isReturned && (isOpen || waiting.some((row) => row.id === messageId))))
        continue;
      for (const mark of marksOf(message))
        places.push(`${mark} ${isReturned ? 'returned' : 'said'} in ${id}`);
    }
    const drafts = draftsOf(id);
    const edited = [...drafts, ...newDrafts].map(({ edits }) => edits);
    for (const draft of drafts)
      for (const mark of marksOf(draft)) places.push(`${mark} draft in ${id} ${draft.edits ?? ''}`);
    for (const item of waiting) {
      if (item.status === 'editing' && edited.includes(item.id)) continue;
      for (const mark of marksOf(item)) places.push(`${mark} ${item.status} in ${id}`);
    }
  }
  // The words of a deleted chat go on in the new one.
  for (const draft of newDrafts)
    for (const mark of marksOf(draft)) places.push(`${mark} draft in ${life.written.get(mark)}`);
  return places.sort();
}

/** Files whose content isn't what was attached, at the server or while they wait. */
async function brokenFiles(life: Life): Promise<string[]> {
  const { app, chats, open, service } = life;
  const faults: string[] = [];
  const check = (name: string, content: string, where: string) => {
    if (content !== marksIn(name)[0]) faults.push(`${name} ${where} holds ${content.slice(0, 100)}`);
  };
  const headers = { Authorization: `Bearer ${app.session.getAccessToken()}` };
  for (const id of chats) {
    const { messages } = await app.api.getMessagesPage(id, 1, 100);
    for (const block of messages.map(fromHistory).flatMap(({ attachments = [] }) => attachments)) {
      if (block.type !== 'attachment') continue;
      const address = `${service.international}/api/sandbox/${id}/files/download?path=${encodeURIComponent(block.file_path)}`;
      check(block.name, await (await fetch(address, { headers })).text(), 'at the server');
    }
    const draft = app.readComposerDraft(open.user.id, id);
    for (const { files } of [...storedRows(life, id), ...(draft ? [draft] : [])])
      for (const { name, uri } of files) check(name, await app.readText(uri).catch(String), 'on the device');
  }
  return faults;
}

async function faultsOf(life: Life) {
  const places = await placesOf(life);
  const faults = [...life.strayed];
  for (const [mark, id] of life.written) {
    const own = places.filter((place) => place.startsWith(`${mark} `));
    if (!own.length && !life.givenUp.has(mark)) faults.push(`${mark} is lost`);
    if (own.length > 1) faults.push(`doubled: ${own.join(', ')}`);
    if (own.some((place) => !place.includes(`in ${id}`))) faults.push(`elsewhere: ${own.join()} (${id})`);
    if (own.some((place) => / (queued|sending) /.test(place)) && life.open.conversationId.get() === id) {
      const outbox = life.app.chatOutbox(life.open).state.get().items;
      // Messages behind a failed one wait on purpose.
      if (outbox[0]?.status === 'queued' || outbox[0]?.status === 'sending')
        faults.push(`stuck: ${own.join()}`);
    }
  }
  const { open } = life;
  for (const name of ['startingSend', 'regenerating', 'stopping'] as const) {
    if (open[name].get()) faults.push(`${name} stays`);
  }
  if (open.run.get().isLive) faults.push('live stays');
  if (open.sendWaitsFor.get()) faults.push('the wait stays');
  if (open.withdrawingIds.get().size) faults.push('withdrawing stays');
  if (
    open.chatRows.get().some(({ persisted }) => !persisted) &&
    !places.some((place) => / (failed|unconfirmed|draft) /.test(place))
  )
    faults.push(
      `unsaved rows: ${JSON.stringify(
        open.chatRows
          .get()
          .filter((row) => !row.persisted)
          .map(({ id, role, text }) => [id, role, text?.slice(0, 40)]),
      )}`,
    );
  if (open.draft.get().text.includes(GUEST_TEXT)) faults.push('the draft of somebody else');
  const untouched = life.untouched.draft.get().text;
  if (untouched !== UNTOUCHED_TEXT) faults.push(`nobody wrote “${untouched}”`);
  const seen = open.chatRows
    .get()
    .filter(({ role }) => role === 'user')
    .flatMap(marksOf)
    .sort();
  const said = places
    .filter((place) => place.endsWith(`said in ${open.conversationId.get()}`))
    .map((place) => place.split(' ')[0])
    .sort();
  const refused = places
    // These wait behind one that was refused.
    .filter((place) => / (failed|unconfirmed|draft|queued) /.test(place))
    .map((place) => place.split(' ')[0]);
  if (seen.filter((mark) => !refused.includes(mark)).join() !== said.join())
    faults.push(`shown ${seen.join()}, said ${said.join()}`);
  faults.push(...(await brokenFiles(life)));
  return faults.length ? [...faults, '', ...places] : null;
}

const soak: Soak = {
  name: 'what users write, whatever they do meanwhile',
  trials: 100,
  async trial(seed) {
    const service = await begun();
    const random = randomNumbers(seed * 7919);
    const device = changeDevice();
    const other = await startApp(service.international);
    const own = changeDevice(device);
    const app = await startApp(service.international);
    const chats = [(await app.api.createConversation('')).id, (await app.api.createConversation('')).id];
    const life: Life = {
      service,
      device: own,
      app,
      other,
      starting: null,
      chats,
      open: app.open(chats[0] ?? ''),
      untouched: other.open('new', { temp: '1' }),
      written: new Map(),
      typedAt: new Map(),
      givenUp: new Set(),
      ofOther: new Set(),
      strayed: [],
      log: [],
      pending: [],
    };
    for (const chat of chats) await life.service.dev('say', { conversation: chat, text: 'Hello' });
    changeDraft(life.untouched, { text: UNTOUCHED_TEXT });
    const started = Date.now();
    for (let left = STEPS; left > 0; left -= 1) {
      await pause(random(3) ? random(250) : random(2500));
      await life.starting;
      const step = ALL[random(ALL.length)];
      if (!step) continue;
      life.log.push(
        `${Date.now() - started} ${step[0]} (${life.chats.indexOf(life.open.conversationId.get())})`,
      );
      const result = Promise.resolve(step[2](life, random)).catch((error) =>
        life.log.push(`  threw ${error}`),
      );
      if (WHOLE.includes(step[0])) await result;
      else if (random(2)) await Promise.race([result, pause(3000)]);
    }
    await Promise.race([Promise.allSettled(life.pending), pause(20_000)]);
    await Promise.allSettled([life.app.readThreads(), life.other.readThreads()]);
    let found: string[] | null = ['unread'];
    for (let looks = 0; found && looks < MOST_LOOKS; looks += 1) {
      await pause(LOOK_MS);
      found = await faultsOf(life).catch((error) => [String(error)]);
    }
    if (found) throw new Error([`seed ${seed}`, ...found, '', ...life.log].join('\n'));
    life.open.close();
    life.untouched.close();
    app.leave();
    other.leave();
  },
};

export default soak;
