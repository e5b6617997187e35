/*
 * Answers messages written to the CLEO account with replies from that account. The message route
 * first collects a pending fault with takeFault, then calls hear, which cuts off a leading quote
 * and either arms a fault for the next message or waits and hands the text to answer. There a
 * fixed phrase selects a demonstration, and other text gets a short echo in its own language. The
 * armed fault lives in this closure; rooms, apps and shares are read from service.state.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { CLEO } from '../account/seededAccounts';
import { appAddress } from '../apps/records';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import type { Service } from '../core/service';
import { DAY, serverTime } from '../core/time';
import { type WrittenLanguage, writtenLanguage } from '../core/writtenLanguage';
import { SAMPLES } from '../samples/samples';
import { sendGiftFromFriend } from '../usage/gifts';
import { postMessage } from './postMessage';
import type { Room, RoomAttachment, RoomCard } from './state';

const REPLY_MS = 2000;
const DEMO_MS = 300;

/**
 * Structured parts travel inside the message's text, as JSON between an opening and a closing tag
 * of the same name.
 */
const block = (name: string, body: unknown) => `<${name}>${JSON.stringify(body)}</${name}>`;

/**
 * The keys must equal the whole trimmed message, in the same case. The name is also the key by
 * which fileOf looks up the sample's bytes.
 */
const FILES: ReadonlyMap<string, Pick<RoomAttachment, 'kind' | 'name' | 'mime'>> = new Map([
  ['demo photo', { kind: 'image', name: 'coast.jpg', mime: 'image/jpeg' }],
  ['demo video', { kind: 'video', name: 'waves.mp4', mime: 'video/mp4' }],
  ['demo file', { kind: 'file', name: 'handbook.pdf', mime: 'application/pdf' }],
]);

/** Malformed messages that no client of ours would write. */
const HOSTILE = [
  `${block('qelreply', { mid: 7, name: ['x'], text: { a: 1 } })}A quote of wrong types`,
  block('qelvoice', { att: '../../../api/me', dur: 3, text: 'x' }),
  block('qelvoice', { att: 12, dur: 'long' }),
  block('qelvoice', { att: 'abc', dur: -9e9, text: null }),
  block('qelloc', { lat: 400, lng: 'east' }),
  block('qelloc', { lat: 48.1, lng: 11.5, name: {}, addr: 3 }),
  '<qelreply>{"mid":',
];

/**
 * The Record type makes the compiler demand an entry for each written language, so answer can call
 * the result of the lookup without a check.
 */
const THINKS: Readonly<Record<WrittenLanguage, (said: string) => string>> = {
  en: (said) => `You wrote “${said}”. I will think about it.`,
  'zh-CN': (said) => `“${said}”？让我想想。`,
  'zh-TW': (said) => `「${said}」？讓我想想。`,
  ja: (said) => `「${said}」ですね。考えてみます。`,
  ko: (said) => `“${said}”? 생각해 볼게요.`,
  es: (said) => `Escribiste “${said}”. Lo voy a pensar.`,
  'pt-BR': (said) => `“${said}”? Vou pensar nisso.`,
  id: (said) => `“${said}”? Akan kupikirkan.`,
  vi: (said) => `“${said}” à? Để mình nghĩ đã.`,
};

/** Cleo's account answers by itself, so that a single tester sees everything that friends can send. */
export function createCleo(service: Service) {
  /** What happens to the next message to Cleo. */
  let next: { refuseWith: string } | 'lose answer' | null = null;

  // A fresh random id makes equal texts separate messages, unlike the derived ids of messages that
  // clients send.
  const say = (room: Room, content: string, attachments: RoomAttachment[] = []) =>
    postMessage(service, room, { id: randomUUID(), senderId: CLEO, content, attachments });

  const give = (room: Room, card: RoomCard) =>
    postMessage(service, room, { id: randomUUID(), senderId: CLEO, content: '', attachments: [], card });

  /** Shares one thing of each kind, and a dead link. */
  function share(room: Room) {
    const [app] = service.state.apps.apps;
    const { shares } = service.state.sharing;
    // Without a seeded share of that kind the token is undefined, and the card is still posted.
    const tokenOf = (kind: string) => shares.find((one) => one.kind === kind)?.token;
    if (app) {
      give(room, {
        share: { kind: 'app', title: app.title, app_id: app.id, url: appAddress(service, app) },
      });
    }
    give(room, {
      share: { kind: 'file', title: 'poster.jpg', mime_type: 'image/jpeg', share_token: tokenOf('file') },
    });
    give(room, {
      share: { kind: 'chat', title: 'Route through the Alps', share_token: tokenOf('chat') },
    });
    give(room, {
      share: {
        kind: 'member',
        title: 'Dinner on Friday',
        resource_id: SEEDED_CHATS.shared,
        role: 'member',
      },
    });
    // Has no share_token, unlike the poster above, which makes it the dead link.
    give(room, { share: { kind: 'file', title: 'Old minutes', mime_type: 'application/pdf' } });
  }

  // The bytes are stored before the record is returned, so a message never names a file that is
  // still being written. A name without a sample gives an empty file.
  async function fileOf(name: string, kind: RoomAttachment['kind'], mime: string): Promise<RoomAttachment> {
    const sample = await SAMPLES.get(name)?.();
    const id = randomUUID();
    await service.files.addRoomFile(id, Buffer.from(sample?.content ?? ''));
    return { id, senderId: CLEO, kind, name, mime };
  }

  // Exact phrases come first and the echo last, so an unknown phrase such as "demo xyz" is echoed
  // like ordinary text.
  async function answer(room: Room, text: string, writerId: string) {
    const file = FILES.get(text);
    if (file) return say(room, '', [await fileOf(file.name, file.kind, file.mime)]);
    if (text === 'demo voice') {
      const voice = await fileOf('voice.mp3', 'file', 'audio/mpeg');
      // The voice block names its file only by id, and the message's own attachments stay empty.
      // The attachment route searches the waiting list too, so without this entry the voice would
      // get a 404.
      service.state.rooms.waitingAttachments.push({ ...voice, roomId: room.id });
      return say(room, block('qelvoice', { att: voice.id, dur: 4, text: '' }));
    }
    if (text === 'demo place') {
      const place = { lat: 53.5436, lng: 9.9884, name: 'Harbour office', addr: 'Am Sandtorkai 1' };
      return say(room, block('qelloc', place));
    }
    if (text === 'demo app') {
      const [app] = service.state.apps.apps;
      // Without any app, nothing is posted.
      return (
        app && say(room, block('qelapp', { url: appAddress(service, app), title: app.title, id: app.id }))
      );
    }
    if (text === 'demo gift') {
      return sendGiftFromFriend(service, room, CLEO, 500);
    }
    if (text === 'demo plan') {
      // The end is counted with the same 14 as the days on the card; change both together.
      const ends_at = serverTime(Date.now() + 14 * DAY);
      return give(room, { membership: { tier: 'pro', days: 14, ends_at, user_id: writerId } });
    }
    if (text === 'demo share') return share(room);
    if (text === 'demo hostile') return HOSTILE.map((content) => say(room, content));
    // Blocks such as a voice or a place would look odd in an echo. A complete leading quote is
    // already gone by now, so replies with words don't end here.
    if (text.startsWith('<qel')) return say(room, 'Thank you, I will look at it later.');
    // Spreading the string cuts by code points, so an emoji at the limit isn't split in half. A
    // text of 100 letters is echoed with its first 60, an empty one as “…”.
    return say(room, THINKS[writtenLanguage(text)]([...text].slice(0, 60).join('') || '…'));
  }

  return {
    // Reading the fault also clears it, so it strikes a single message.
    takeFault() {
      const fault = next;
      next = null;
      return fault;
    },
    async hear(room: Room, senderId: string, content: string) {
      const isHers = room.views.some((one) => one.accountId === CLEO) && senderId !== CLEO;
      if (!isHers) return;
      // A command therefore also works when it is written as a reply to another message.
      const text = content.replace(/^<qelreply>.*?<\/qelreply>/s, '').trim();
      // “demo refuse SOME_CODE” makes the next message fail with SOME_CODE. Only letters, digits
      // and underscores match.
      const code = /^demo refuse (\w+)$/.exec(text)?.[1];
      if (code) next = { refuseWith: code };
      if (text === 'demo lost') next = 'lose answer';
      if (code || text === 'demo lost') return;
      // With ref: false, a pending reply doesn't keep the Node process running.
      await pause(text.startsWith('demo ') ? DEMO_MS : REPLY_MS, undefined, { ref: false });
      // The service's data was reset meanwhile.
      if (!service.state.rooms.rooms.includes(room)) return;
      if (text === 'demo unfriend') {
        const { rooms } = service.state;
        const other = (one: string) => one === CLEO || one === senderId;
        // Only the friendship goes. The room and its messages stay, and canSend refuses further
        // messages from then on.
        rooms.friendships = rooms.friendships.filter(({ from, to }) => !(other(from) && other(to)));
        service.roomStreams.send(room, { type: 'relation_changed', can_send: false });
      } else await answer(room, text, senderId);
      service.changed();
    },
  };
}
