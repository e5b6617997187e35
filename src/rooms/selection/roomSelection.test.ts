import { SEEDED_ROOMS } from '@service/rooms/state';
import { until } from '@test/accountClient';
import { changeDevice } from '@test/device';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { readMessages, startRoomClient } from '@test/roomClient';

fastTime();
const service = liveService();

const enter = (name: string) => startRoomClient(service.origins().international, `${name}@example.com`);

test('sent and failed messages are deleted together, or not at all', async () => {
  changeDevice();
  const anna = await enter('anna');
  const room = anna.open(SEEDED_ROOMS.ben);
  await until(() => !room.loading.get() && room.reload.running === null);
  const path = `/rooms/${SEEDED_ROOMS.ben}/messages`;
  await service.fail({ path, method: 'POST', status: 400 });
  anna.changeRoomDraft(room, { text: 'Never arrives' });
  await anna.send(room);

  const ids = room.snapshot
    .get()
    .messages.slice(-2)
    .map(({ id }) => id);
  anna.startSelecting(room, ids.slice(1));
  anna.toggleSelected(room, ids[0] ?? '');
  anna.shareSelectedAsImage(room);
  expect(room.shareImage.get()).toEqual([
    { sender: 'Ben', text: 'I bring the bread.', mine: false },
    { sender: 'Me', text: 'Never arrives', mine: true },
  ]);

  await service.fail({ path: `${path}/hide`, method: 'POST', status: 500 });
  await anna.deleteMessages(room, ids);
  expect(readMessages(room)).toHaveLength(4);
  expect(room.selectedIds.get()?.size).toBe(2);
  await anna.deleteMessages(room, ids);
  await until(() => room.reload.running === null);
  expect(readMessages(room)).toEqual(['friend: Are you coming on Friday?', 'me: Yes, at seven.']);
  expect(room.selectedIds.get()).toBeNull();
  room.close();
  anna.leave();
});
