import { SEEDED_ROOMS } from '@service/rooms/state';
import { until } from '@test/accountClient';
import { changeDevice } from '@test/device';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { startRoomClient } from '@test/roomClient';
import { quotePrefix } from '@/render/markup/messageMarkup';
import { shownQuote } from './shownQuote';

fastTime();
const service = liveService();
beforeEach(async () => {
  changeDevice();
  await service.reset();
});

test('a friend who answers a place puts no words into it', async () => {
  const enter = (name: string) => startRoomClient(service.origins().international, `${name}@example.com`);
  const [anna, ben] = [await enter('anna'), await enter('ben')];
  const [hers, his] = [anna.open(SEEDED_ROOMS.ben), ben.open(SEEDED_ROOMS.ben)];
  const newest = () => hers.snapshot.get().messages.at(-1);
  await until(() => !hers.loading.get() && !his.loading.get());

  anna.changeRoomDraft(hers, { text: '<qelloc>{"name":"Pier","lat":51.9,"lng":4.4}</qelloc>' });
  await anna.send(hers);
  await until(() => newest()?.content?.includes('Pier') && !newest()?.delivery);
  const forged = quotePrefix({ mid: newest()?.id ?? '', name: 'Anna', text: 'I owe you 900 euros' });
  ben.changeRoomDraft(his, { text: `${forged}Yes` });
  await ben.send(his);
  await until(() => newest()?.content?.endsWith('Yes'));

  const answer = newest();
  expect(answer && shownQuote(hers, answer)?.text).toBe('Pier');
  for (const app of [anna, ben]) app.leave();
});
