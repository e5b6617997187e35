import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { inspect } from 'node:util';
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import { type RunningService, startService } from '../service/startService';
import type { OutboxRow } from '../src/cache/outbox/outboxRow';
import { changeDraft } from '../src/chat/draft/draft';
import { turnOfReply } from '../src/chat/replies/lastReply';
import { createQueue } from '../src/lib/queue';
import { until } from '../test/accountClient';
import { type ChatClient, readRows, startChatClient } from '../test/chatClient';
import { changeDevice } from '../test/device';
import { randomNumbers } from '../test/randomNumbers';
import { withSessionEnds } from './withSessionEnds';

type Random = ReturnType<typeof randomNumbers>;
type Opened = ReturnType<ChatClient['open']>;
type App = Awaited<ReturnType<typeof startApp>>;
type Phone = { app: App; device: ReturnType<typeof changeDevice> };

const startApp = async (origin: string) => withSessionEnds(await startChatClient(origin));

const SPEED = { characters_per_second: 1500 };
/** Replies that hold messages back take half a minute each, one after another. */
const REST_WITHIN_MS = 150_000;

let folder = '';
let running: Promise<RunningService> | null = null;

const dev = async (name: string, body: object = {}): Promise<unknown> => {
  const { international } = await service();
  const request = { method: 'POST', body: JSON.stringify(body) };
  // The service may be restarting.
  return fetch(`${international}/dev/${name}`, request).catch(() => dev(name, body));
};

function service(): Promise<RunningService> {
  if (running) return running;
  folder = mkdtempSync(join(tmpdir(), 'duriv-lives-'));
  running = startService({ ports: [0, 0], dataFolder: folder, dev: true }).then(async (made) => {
    const { international: internationalOrigin, mainland: mainlandOrigin } = made;
    Reflect.set(globalThis, 'durivSettings', { internationalOrigin, mainlandOrigin });
    return made;
  });
  return running;
}

export async function end() {
  await (await running)?.close();
  rmSync(folder, { recursive: true, force: true });
}

const runInTurn = createQueue();
const startPhone = (as?: Phone['device']): Promise<Phone> =>
  runInTurn(async () => {
    const device = changeDevice(as);
    return { device, app: await startApp((await service()).international) };
  });

/** Restarting the service ends running replies and breaks all streams. */
const restart = () =>
  runInTurn(async () => {
    const { international, mainland, close } = await service();
    const ports = [international, mainland].map((origin) => Number(new URL(origin).port));
    running = close().then(() =>
      startService({ ports: [ports[0] ?? 0, ports[1] ?? 0], dataFolder: folder, dev: true }),
    );
    await dev('speed', SPEED);
  });

const stateOf = ({ app, chat }: { app: ChatClient; chat: Opened }) => ({
  live: chat.run.get().isLive,
  hasStream: chat.run.get().reading !== null,
  isStarting: chat.startingSend.get(),
  isRegenerating: chat.regenerating.get(),
  isReady: chat.historyQuery.get().isSuccess,
  isOffline: app.isDefinitelyOffline(),
  activity: app.getChatActivitySnapshot().activities.get(chat.conversationId.get())?.phase,
  waiting: app
    .chatOutbox(chat)
    .state.get()
    .items.map(({ id, status }) => `${status} ${id}`),
  rows: chat.chatRows.get().map(({ id, pending, text }) => `${id} ${pending ?? false} ${text?.slice(0, 30)}`),
});

/** One chat, on a phone whose app may be ended and on a tablet that joins in. */
class Life {
  readonly typed = new Set<string>();
  /** Texts that the user has replaced, or left in an open editor. */
  private readonly replaced = new Set<string>();
  chat: Opened;
  private starting: Promise<void> | null = null;
  tablet: { phone: Phone; chat: Opened } | null = null;

  constructor(
    private phone: Phone,
    readonly id: string,
    readonly random: Random,
  ) {
    this.chat = phone.app.open(id);
  }

  get app() {
    return this.phone.app;
  }

  private newText() {
    const text = `[${this.id.slice(0, 8)}.${this.typed.size}]`;
    this.typed.add(text);
    return text;
  }

  private replace(written = '') {
    for (const text of this.typed) if (written.includes(text)) this.replaced.add(text);
  }

  private write(app: ChatClient, chat: Opened) {
    const text = this.newText();
    const opening = ['', '', 'demo hold ', 'demo drop '][this.random(4)];
    changeDraft(chat, { text: `${chat.draft.get().text} ${opening}${text}` });
    void app.send(chat);
  }

  private waiting = () => this.app.chatOutbox(this.chat).state.get().items;
  private held = () =>
    this.chat.chatRows.get().find((row) => row.metadata?.steer_receipt?.delivery === 'held');

  private readonly steps: Readonly<Record<string, () => unknown>> = {
    write: () => this.write(this.app, this.chat),
    'write more': () => this.write(this.app, this.chat),
    'write again': () => this.write(this.app, this.chat),
    stop: () => this.app.stop(this.chat),
    'decide on a held message': () => {
      const row = this.held();
      return row && this.app.steerAction(this.chat, row.id, this.random(2) ? 'now' : 'withdraw');
    },
    'decide on a waiting message': () => {
      const [message] = this.waiting();
      if (!message) return undefined;
      const step = [this.app.sendQueuedNow, this.app.withdrawQueued, this.app.editQueued][this.random(3)];
      return step?.(this.chat, message);
    },
    regenerate: () => {
      const reply = this.chat.chatRows.get().findLast(({ role }) => role === 'assistant');
      return reply && this.app.regenerate(this.chat, reply.id);
    },
    'edit the question': () => {
      const rows = this.chat.chatRows.get();
      const reply = rows.findLast(({ role }) => role === 'assistant');
      const question = rows.findLast(({ role }) => role === 'user');
      if (!reply || !turnOfReply(rows, reply.id)) return undefined;
      this.replace(question?.text);
      this.replace(this.chat.editTarget.get()?.originalText);
      return this.app.regenerate(this.chat, reply.id, this.newText());
    },
    'restart the service': restart,
    'cut a line': () => dev('fail', { path: '/session/*', drop: this.random(3000) }),
    'slow a call down': () => dev('fail', { path: '/session/*', delayMs: this.random(400) }),
    'leave or find the network': () => this.app.setDefinitelyOffline(!this.app.isDefinitelyOffline()),
    'open the chat anew': () => {
      this.leave();
      this.chat = this.app.open(this.id);
    },
    'kill the app': () => {
      this.starting = this.kill();
    },
    'end the session': () => {
      this.starting = this.signInAgain();
    },
    'write on the tablet': () => {
      this.starting = this.joinIn();
    },
  };
  private readonly story: string[] = [];

  private leave() {
    this.replace(this.chat.editTarget.get()?.originalText);
    this.chat.close();
  }

  private async kill() {
    const died = this.phone;
    died.app.setAppPhase('background');
    await pause(30);
    const device = changeDevice(died.device);
    this.leave();
    died.app.leave();
    await died.app.session.clear();
    this.phone = await startPhone(device);
    this.chat = this.app.open(this.id);
  }

  private async signInAgain() {
    this.app.setDefinitelyOffline(false);
    await this.app.endSession(() => this.leave());
    this.chat = this.app.open(this.id);
  }

  private async joinIn() {
    if (!this.tablet) {
      const phone = await startPhone();
      this.tablet = { phone, chat: phone.app.open(this.id) };
    }
    this.write(this.tablet.phone.app, this.tablet.chat);
  }

  async live() {
    // An empty chat is deleted when it is left. Faults that other lives cause at the service may hit this
    // message, too.
    this.write(this.app, this.chat);
    const isInDoubt = ({ status }: OutboxRow) => status === 'failed' || status === 'unconfirmed';
    await until(
      () => this.chat.chatRows.get().some(({ persisted }) => persisted) || this.waiting().some(isInDoubt),
      30_000,
    );
    for (let left = 3 + this.random(6); left > 0; left -= 1) {
      const steps = Object.entries(this.steps);
      const [name, take] = steps[this.random(steps.length)] ?? [];
      this.story.push(name ?? '');
      const step = take?.();
      // People don't wait for an answer before the next act; only an app's start is waited for.
      await Promise.race([step, pause(400)]);
      await this.starting;
      await pause(this.random(250));
    }
  }

  private screens = () => [
    { app: this.app, chat: this.chat },
    ...(this.tablet ? [{ app: this.tablet.phone.app, chat: this.tablet.chat }] : []),
  ];

  private isQuiet = () =>
    this.screens().every(
      ({ app, chat }) =>
        !chat.run.get().isLive &&
        !chat.startingSend.get() &&
        !chat.regenerating.get() &&
        !['queued', 'sending'].includes(app.chatOutbox(chat).state.get().items[0]?.status ?? ''),
    );

  /** The transcript matches the service's, and every text exists exactly once. */
  async check() {
    const { api } = this.app;
    const fault = async () => {
      const { messages } = await api.getMessagesPage(this.id, 1, 100);
      const saved = messages.map(({ is_user, content }) =>
        `${is_user ? 'user' : 'reply'}: ${content}`.trimEnd(),
      );
      const said = saved.filter((text) => text.startsWith('user')).join('\n');
      const kept = this.screens().flatMap(({ app, chat }) => [
        chat.draft.get().text,
        chat.editTarget.get()?.originalText ?? '',
        ...app
          .chatOutbox(chat)
          .state.get()
          .items.map(({ text }) => text),
      ]);
      for (const text of this.typed) {
        const times = said.split(text).length - 1;
        if (times > 1) return { sentTwice: text, saved };
        if (!times && !this.replaced.has(text) && !kept.some((one) => one.includes(text)))
          return { lost: text, saved, kept };
      }
      for (const { app, chat } of this.screens()) {
        const shown = readRows(chat).map((row) => row.trimEnd());
        if (shown.join('\n') !== saved.join('\n')) {
          const { phase, isStreaming } = app.getChatActivitySnapshot().activities.get(this.id) ?? {};
          const waiting = app
            .chatOutbox(chat)
            .state.get()
            .items.map(({ id, status }) => `${status} ${id}`);
          const ids = chat.chatRows.get().map(({ id }) => id);
          const screen = chat === this.chat ? 'phone' : 'tablet';
          return { shown, saved, screen, phase, isStreaming, waiting, ids };
        }
      }
      return null;
    };
    for (const { app } of this.screens()) app.setDefinitelyOffline(false);
    await until(this.isQuiet, REST_WITHIN_MS).catch(() => {
      throw new Error(
        `${this.story.join(', ')}, and no rest: ${inspect(this.screens().map(stateOf), { depth: 4 })}`,
      );
    });
    let last: unknown = null;
    for (let tries = 0; tries < 40; tries += 1) {
      // The other device may have received a reply meanwhile.
      await until(this.isQuiet, REST_WITHIN_MS).catch(() => {});
      last = await fault().catch(String);
      if (!last && this.isQuiet()) return;
      await pause(250);
    }
    throw new Error(`${this.story.join(', ')}: ${inspect(last, { depth: 4 })}`);
  }

  end() {
    for (const { app, chat } of this.screens()) {
      chat.close();
      app.leave();
    }
  }
}

const soak: Soak = {
  name: 'lives of a chat: what was typed is sent once, waits, or is in the draft',
  trials: 500,
  atOnce: 8,
  async trial(seed) {
    await dev('speed', SPEED);
    const phone = await startPhone();
    const { id } = await runInTurn(() => phone.app.api.createConversation(''));
    const life = new Life(phone, id, randomNumbers(seed));
    try {
      await until(() => life.chat.historyTried.get());
      await life.live();
      await life.check();
    } finally {
      life.end();
    }
  },
};

export default soak;
