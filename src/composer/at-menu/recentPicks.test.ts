import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { loadRecentPicks, peekRecentPicks, recordRecentConnector } from './recentPicks';

const keyOf = (userId: string) => `qel_composer_recent_v1:${userId}`;
const store = (userId: string, picks: object) =>
  resetKeyValueStorage({ [keyOf(userId)]: JSON.stringify(picks) });
const onDevice = (userId: string) => JSON.parse(storedTexts()[keyOf(userId)] ?? '{}');
const written = () => new Promise((resolve) => setTimeout(resolve, 5));

test('a choice made before the stored ones are loaded comes first, and the stored ones stay', async () => {
  store('slow', { connectors: ['jd', 'tiktok'], skills: [{ id: 's1' }] });
  expect(recordRecentConnector('slow', 'tiktok').connectors).toEqual(['tiktok']);
  expect((await loadRecentPicks('slow')).connectors).toEqual(['tiktok', 'jd']);
  await written();
  expect(onDevice('slow')).toMatchObject({ connectors: ['tiktok', 'jd'], skills: [{ id: 's1' }] });
});

test("while the stored choices can't be read, they aren't overwritten", async () => {
  store('failing', { connectors: ['jd'], skills: [] });
  jest.spyOn(keyValueStorage, 'getItem').mockRejectedValueOnce(new Error('busy'));
  recordRecentConnector('failing', 'reddit');
  await written();
  expect(onDevice('failing').connectors).toEqual(['jd']);
  recordRecentConnector('failing', 'youtube');
  await written();
  expect(onDevice('failing').connectors).toEqual(['youtube', 'reddit', 'jd']);
});

test('the last twelve choices are kept for each user, without repeats and unreadable ones', async () => {
  store('u1', { connectors: ['a', {}, '', null, 'b'], skills: 'none' });
  expect(await loadRecentPicks('u1')).toEqual({ connectors: ['a', 'b'], skills: [] });
  for (const id of 'abcdefghijklm') recordRecentConnector('u1', id);
  expect(recordRecentConnector('u1', 'd').connectors.join('')).toBe('dmlkjihgfecb');
  expect(peekRecentPicks('u2').connectors).toEqual([]);
});
