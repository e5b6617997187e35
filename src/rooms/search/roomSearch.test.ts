import { SEEDED_ROOMS } from '@service/rooms/state';
import { until } from '@test/accountClient';
import { changeDevice } from '@test/device';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { startRoomClient } from '@test/roomClient';

fastTime();
const service = liveService();

test('a search uses the newest text, loads page by page and leaves out deleted messages', async () => {
  changeDevice();
  const anna = await startRoomClient(service.origins().international, 'anna@example.com');
  const room = anna.open(SEEDED_ROOMS.cleo);
  await until(() => !room.loading.get() && room.reload.running === null);
  const search = () => room.search.get();
  const isDone = () => search()?.progress === 'done';

  anna.openSearch(room);
  anna.searchFor(room, '  ');
  expect(search()?.progress).toBe('none');
  anna.searchFor(room, 'card 3');
  anna.searchFor(room, 'Card 39');
  await until(isDone);
  // Cards 39 and 390 to 399.
  expect(search()).toMatchObject({ cursor: null, hits: { length: 11 } });
  expect(search()?.hits[0]?.content).toMatch(/^Card 399/);

  // After a short failure of the server, the app tries again without an error message.
  await service.fail({ path: `/rooms/${room.id}/messages`, status: 503, times: 2 });
  anna.searchFor(room, 'chess');
  await until(isDone);
  await service.fail({ path: `/rooms/${room.id}/messages`, status: 400 });
  anna.continueSearch(room);
  await until(() => search()?.progress === 'failed');
  expect(search()?.hits).toHaveLength(30);
  anna.continueSearch(room);
  await until(isDone);
  expect(search()?.hits[59]?.content).toMatch(/^Card 341 /);

  const newest = search()?.hits[0]?.id ?? '';
  await anna.deleteMessages(room, [newest]);
  await until(isDone);
  expect(search()?.hits[0]?.content).toMatch(/^Card 399/);
  room.close();
  expect(search()).toBeNull();
  anna.leave();
});
