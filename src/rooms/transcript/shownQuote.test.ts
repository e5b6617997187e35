import { BEN } from '@service/account/seededAccounts';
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

const enter = (name: string) => startRoomClient(service.origins().international, `${name}@example.com`);

test('an old quote of somebody names them as they are called now', async () => {
  const [anna, ben] = [await enter('anna'), await enter('ben')];
  const room = anna.open(SEEDED_ROOMS.ben);
  await until(() => !room.loading.get());
  const said = room.snapshot.get().messages.find(({ mine }) => !mine);
  const replyTo = { mid: said?.id ?? '', name: 'Ben', text: 'I bring the bread.' };
  anna.changeRoomDraft(room, { text: 'Thank you', replyTo });
  await anna.send(room);
  await ben.api.setupProfile('Benjamin', undefined, { ownerId: BEN });
  await anna.load(room);
  const answer = room.snapshot.get().messages.at(-1);
  expect(answer && shownQuote(room, answer)).toEqual({ ...replyTo, name: 'Benjamin' });
  for (const app of [anna, ben]) app.leave();
});

test('a friend who quotes puts no words into the mouths of others', async () => {
  const [anna, ben] = [await enter('anna'), await enter('ben')];
  const [hers, his] = [anna.open(SEEDED_ROOMS.ben), ben.open(SEEDED_ROOMS.ben)];
  const newest = () => hers.snapshot.get().messages.at(-1);
  await until(() => !hers.loading.get() && !his.loading.get());
  const said = hers.snapshot.get().messages.find(({ mine }) => mine);
  const shownTo = async (quote: { mid?: string; name: string; text: string }) => {
    ben.changeRoomDraft(his, { text: 'So?', replyTo: { mid: '', ...quote } });
    await ben.send(his);
    await until(() => newest()?.content?.includes(JSON.stringify(quote.text)));
    const answer = newest();
    const shown = answer && shownQuote(hers, answer);
    return `${shown?.name}: ${shown?.text}`;
  };
  expect(said?.content).toBe('Yes, at seven.');
  expect(await shownTo({ mid: said?.id, name: 'Anna', text: 'at seven' })).toBe('Anna: …at seven…');
  expect(await shownTo({ mid: said?.id, name: 'Anna', text: 'I owe you' })).toBe('Anna: Yes, at seven.');
  // In bold letters this would be a quote of hers.
  expect(await shownTo({ name: '', text: '𝗔𝗻𝗻𝗮: I owe you' })).toBe('Ben quotes: 𝗔𝗻𝗻𝗮: I owe you');
  await ben.api.setupProfile('Anna', undefined, { ownerId: BEN });
  await anna.load(hers);
  const own = hers.snapshot.get().messages.find(({ mine }) => !mine);
  expect(await shownTo({ mid: own?.id, name: 'Anna', text: 'I bring' })).toMatch(/^Anna · @ben_01: /);
  for (const app of [anna, ben]) app.leave();
});

test('a friend who answers a place puts no words into it', async () => {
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
