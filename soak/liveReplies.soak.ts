/*
 * Reads a reply over a connection that is cut, delayed and paused, and checks that the transcript
 * equals that of an undisturbed turn. The world is shared between trials: its start plays one calm
 * turn and keeps the transcript to compare with, and `end` closes it. `playTurn` sends the prompt
 * and reads the reply on the phone while the given disturbance runs, then waits until phone and
 * tablet both hold the same two entries.
 */
import assert from 'node:assert/strict';
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import { type AccountClient, startClient, until } from '../test/accountClient';
import { randomNumbers } from '../test/randomNumbers';
import { type SoakService, startSoakService } from './soakService';

const CHARACTERS_PER_SECOND = 6000;
const PROMPT = 'Tell me **everything** twice.\nAnd then once more.';

type World = { service: SoakService; phone: AccountClient; tablet: AccountClient; undisturbed: string[] };
let world: Promise<World> | null = null;

type Random = ReturnType<typeof randomNumbers>;

async function begin(): Promise<World> {
  const service = await startSoakService(CHARACTERS_PER_SECOND);
  const phone = await startClient(service.international);
  const tablet = await startClient(service.international);
  // `playTurn` needs a world before the calm transcript exists, so it gets one with an empty list,
  // which it doesn't read. Asking `begun` for the world here would wait for this very function.
  const calm: World = { service, phone, tablet, undisturbed: [] };
  return { ...calm, undisturbed: await playTurn(calm, async () => {}) };
}

export async function end() {
  const { service, phone, tablet } = await begun();
  phone.leave();
  tablet.leave();
  await service.close();
}
const begun = () => {
  // Trials that run at once share this promise, and with it one service and one calm turn.
  world ??= begin();
  return world;
};

/** Reads a reply as an open chat does, and returns its text. */
const readReply = (app: AccountClient, conversationId: string, clientMsgId: string) =>
  new Promise<string>((resolve) => {
    let text = '';
    const reader: Parameters<typeof app.readReplyAcrossCuts>[0] = {
      conversationId,
      resumeBase: () => ({ text, thinking: '', tools: [] }),
      expectsReply: () => true,
      readHistory: async () => (await app.api.getMessagesPage(conversationId)).messages,
      onEvent(event) {
        // `state` and `message_replace` set the whole text, while `message` adds to it. After
        // `Tell`, a state with `Tell me` and a message with ` twice` give `Tell me twice`, so what
        // arrived before a cut isn't counted again.
        if (event.type === 'state') text = app.eventState(event).partial_content ?? '';
        if (event.type === 'message') text += event.content ?? '';
        if (event.type === 'message_replace') text = event.content ?? '';
      },
      onEnd(end) {
        // An end by event means that the collected text is complete; with `saved`, the last
        // message of the history is the reply. After any other end, the same reader goes on
        // without the prompt, so it isn't sent a second time, and the promise stays open.
        if (end.how === 'event') resolve(text);
        else if (end.how === 'saved') resolve(String(end.history.at(-1)?.content));
        else app.readReplyAcrossCuts(reader);
      },
    };
    app.readReplyAcrossCuts(reader, { message: PROMPT, clientMsgId });
  });

/**
 * Sends one message from the phone and watches the reply on both devices. Returns the transcript once all
 * agree that the reply is over.
 */
async function playTurn(world: World, disturb: (conversationId: string) => Promise<void>): Promise<string[]> {
  const { phone, tablet } = world;
  const { id } = await phone.api.createConversation('');
  const clientMsgId = phone.newClientMessageId();
  // The id recorded here also goes out with the request. However often the connection breaks, the
  // transcript must hold the message once.
  phone.registerLocalUserMessage(id, clientMsgId);
  phone.recordConversationUserMessage(id, { id: clientMsgId, content: PROMPT });
  // The disturbance starts together with the reading, and both must be over before the devices are
  // compared.
  const [text] = await Promise.all([readReply(phone, id, clientMsgId), disturb(id)]);

  // The tablet takes no part in the sending, so its transcript shows whether the turn also reached
  // a device that only follows.
  for (const app of [phone, tablet]) {
    await until(() => app.activityOf(id)?.phase === 'idle' && app.transcript(id).length === 2, 30_000);
    assert.deepEqual(app.transcript(id), [`user: ${PROMPT}`, `reply: ${text}`]);
  }
  return phone.transcript(id);
}

/**
 * Paths with `*` match any conversation. As trials share the service and both clients, a mishap of
 * one trial can also hit another that runs beside it.
 */
const MISHAPS: readonly ((world: World, random: Random) => Promise<unknown>)[] = [
  (world) => world.service.dev('close-feeds'),
  (world, random) => world.service.dev('fail', { path: '/session/*', drop: random(4000) }),
  (world, random) => world.service.dev('fail', { path: '/session/*', delayMs: random(400) }),
  (world) => world.service.dev('fail', { path: '/conversations/*/streaming-status', status: 503 }),
  (world, random) => world.service.dev('fail', { path: '/conversations/*/messages', delayMs: random(400) }),
  (world) => world.service.dev('fail', { path: '/conversations/*/messages', status: 500 }),
  async ({ tablet }, random) => {
    tablet.setAppPhase('background');
    await pause(random(300));
    tablet.setAppPhase('active');
  },
  async ({ phone }, random) => {
    phone.setAppPhase('background');
    await pause(random(300));
    phone.setAppPhase('active');
  },
];

const soak: Soak = {
  name: 'replies over connections that break, wait and come back',
  trials: 500,
  atOnce: 10,
  async trial(seed) {
    const world = await begun();
    const random = randomNumbers(seed);
    const transcript = await playTurn(world, async () => {
      for (let left = 1 + random(5); left > 0; left -= 1) {
        await pause(random(120));
        await MISHAPS[random(MISHAPS.length)]?.(world, random);
      }
    });
    // Comparable across conversations because each turn sends the same prompt and the entries hold
    // only role and text.
    assert.deepEqual(transcript, world.undisturbed);
  },
};

export default soak;
