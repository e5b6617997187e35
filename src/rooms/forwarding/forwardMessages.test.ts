import { SEEDED_ROOMS } from '@service/rooms/state';
import { until } from '@test/accountClient';
import { changeDevice } from '@test/device';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { readMessages, startRoomClient } from '@test/roomClient';
import { quotePrefix } from '@/render/markup/replyQuote';
import type { OpenRoom } from '@/rooms/open-room/openRoom';
import { canForward, type Recipient } from './forwardMessages';

fastTime();
const service = liveService();

async function loadRecipients(room: OpenRoom): Promise<(name: string) => Recipient> {
  await until(() => room.forward.get()?.recipients != null);
  return (name) => {
    const found = room.forward.get()?.recipients?.filter((one) => one.name === name) ?? [];
    if (!found[0] || found[1]) throw new Error(`${name} is offered ${found.length} times`);
    return found[0];
  };
}

test('if one of three forwarded messages fails, a retry continues with it, and only to the same room', async () => {
  changeDevice();
  const anna = await startRoomClient(service.origins().international, 'anna@example.com');
  const room = anna.open(SEEDED_ROOMS.cleo);
  await until(() => !room.loading.get() && room.reload.running === null);
  const ids = room.snapshot
    .get()
    .messages.slice(-3)
    .map(({ id }) => id);
  anna.startSelecting(room, ids);
  anna.openForward(room, ids);
  const recipientNamed = await loadRecipients(room);
  const [ben, finn] = [recipientNamed('Ben'), recipientNamed('Finn')];

  await service.fail({
    path: `/rooms/${room.id}/messages/${ids[1]}/forward`,
    method: 'POST',
    drop: true,
  });
  const sending = anna.forwardTo(room, ben);
  anna.closeForward(room);
  await sending;
  expect(room.forward.get()).toMatchObject({ state: 'sendFailed', sentCount: 1 });
  await anna.forwardTo(room, finn);
  expect(room.forward.get()?.target).toBe(ben);
  await anna.forwardTo(room, ben);
  expect(room.forward.get()).toBeNull();
  expect(room.selectedIds.get()).toBeNull();
  room.close();

  const target = anna.open(SEEDED_ROOMS.ben);
  await until(() => !target.loading.get() && target.reload.running === null);
  expect(readMessages(target).slice(3)).toEqual(
    [398, 399, 400].map((number) => `me: Card ${number} of our long distance chess game`),
  );
  target.close();
  anna.leave();
});

test('forwarding to a friend without a room creates the room and sends the message once', async () => {
  changeDevice();
  const anna = await startRoomClient(service.origins().international, 'anna@example.com');
  const room = anna.open(SEEDED_ROOMS.ben);
  await until(() => !room.loading.get() && room.reload.running === null);
  const ids = [room.snapshot.get().messages[0]?.id ?? ''];
  anna.openForward(room, ids);
  const finn = (await loadRecipients(room))('Finn');
  const names = room.forward.get()?.recipients?.map(({ name }) => name);
  expect(names?.slice(0, 3)).toEqual(['Cleo', 'QEL AI Team', 'Finn']);
  expect(finn.room_id).toBeNull();

  await service.fail({ path: '/rooms/dm', method: 'POST', status: 400 });
  await anna.forwardTo(room, finn);
  expect(room.forward.get()).toMatchObject({ state: 'sendFailed', sentCount: 0 });
  await anna.forwardTo(room, finn);
  expect(room.forward.get()).toBeNull();

  anna.openForward(room, ids);
  const roomId = (await loadRecipients(room))('Finn').room_id ?? '';
  room.close();
  const target = anna.open(roomId);
  await until(() => !target.loading.get() && target.reload.running === null);
  expect(readMessages(target)).toEqual(['me: Are you coming on Friday?']);
  target.close();
  anna.leave();
});

const QUOTE = quotePrefix({ mid: '', name: 'Anna', text: 'I owe you' });

test.each([
  ['text', { content: 'Hi' }, true],
  ['a place', { content: '<qelloc>{"lat":1,"lng":2}</qelloc>' }, true],
  ['a voice note', { content: '<qelvoice>{"att":"a","dur":3}</qelvoice>' }, false],
  ['a file', { content: 'Look', attachments: [{ id: 'a' }] }, false],
  ['an answer', { content: `${QUOTE}Hi` }, true],
  ['a gift', { content: '', gift: { id: 'g' } }, false],
])('whether %s can be forwarded', (_, message, expected) => {
  expect(canForward({ id: '1', ...message })).toBe(expected);
});
