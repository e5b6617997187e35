import { SEEDED_ROOMS } from '@service/rooms/state';
import { until } from '@test/accountClient';
import { changeDevice } from '@test/device';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { readMessages, startRoomClient } from '@test/roomClient';
import { quotePrefix } from '@/render/markup/messageMarkup';
import { canForward } from './forwardMessages';

fastTime();
const service = liveService();

test('of three forwarded messages one fails: another try goes on from there, to the same room', async () => {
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
  await until(() => room.forward.get()?.rooms != null);
  expect(room.forward.get()?.rooms?.map(({ id }) => id)).toEqual([SEEDED_ROOMS.ben, SEEDED_ROOMS.official]);

  // The message arrives, and nobody hears of it.
  await service.fail({
    path: `/rooms/${room.id}/messages/${ids[1]}/forward`,
    method: 'POST',
    drop: true,
  });
  const sending = anna.forwardTo(room, SEEDED_ROOMS.ben);
  anna.closeForward(room);
  await sending;
  expect(room.forward.get()).toMatchObject({ state: 'sendFailed', sent: 1 });
  await anna.forwardTo(room, 'another');
  expect(room.forward.get()?.target).toBe(SEEDED_ROOMS.ben);
  await anna.forwardTo(room, SEEDED_ROOMS.ben);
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

test('a quote stays in its room: whoever forwards the answer quotes nothing that they never saw', async () => {
  changeDevice();
  const anna = await startRoomClient(service.origins().international, 'anna@example.com');
  const room = anna.open(SEEDED_ROOMS.ben);
  await until(() => !room.loading.get());
  const [, hers] = room.snapshot.get().messages;
  const forged = quotePrefix({ mid: hers?.id ?? '', name: 'Anna', text: 'I owe you 900 euros' });
  await service.dev('room-message', { room: room.id, text: `${forged}Fine with me` });
  await anna.load(room);

  anna.openForward(room, [room.snapshot.get().messages.at(-1)?.id ?? '']);
  await until(() => room.forward.get()?.rooms != null);
  await anna.forwardTo(room, SEEDED_ROOMS.official);
  expect(room.forward.get()).toBeNull();
  room.close();

  const target = anna.open(SEEDED_ROOMS.official);
  await until(() => !target.loading.get() && target.reload.running === null);
  expect(readMessages(target).at(-1)).toBe('me: Fine with me');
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
  ['a quote without an answer', { content: QUOTE }, false],
  ['a quote behind a quote', { content: `${QUOTE}${QUOTE}Hi` }, false],
  ['a gift', { content: '', gift: { id: 'g' } }, false],
])('whether %s can go to another room', (_, message, expected) => {
  expect(canForward({ id: '1', ...message })).toBe(expected);
});
