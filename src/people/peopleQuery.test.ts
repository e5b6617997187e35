/*
 * Searches a live test service for people, with the phone numbers, user names and digits that a
 * user might type. The setup gives Cleo a verified phone number and Dora a name with digits, then
 * signs in Anna, who does all the searching.
 */
import { ANNA, DORA } from '@service/account/seededAccounts';
import { type AccountClient, startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';

const service = liveService();
let app: AccountClient;

beforeAll(async () => {
  const origin = service.origins().international;
  const cleo = await startClient(origin, 'cleo@example.com', { follows: false });
  const { id } = await cleo.api.startContactChange('phone', '+8613812345678', 'phone', 'en');
  await cleo.api.verifyContactChange(id, '123456', '', 'en');
  const dora = await startClient(origin, 'dora@example.com', { follows: false });
  await dora.api.setupProfile('Dora 24680', undefined, { ownerId: DORA });
  app = await startClient(origin, 'anna@example.com', { follows: false });
});

test.each([
  ['138 1234 5678', 'Cleo'],
  ['+86 138 1234 5678', 'Cleo'],
  ['+1 415-555-0102', 'Ben'],
  ['（４１５）５５５－０１０２', 'Ben'],
  ['@Ben_01', 'Ben'],
  ['＠ben_01', 'Ben'],
  ['24680', 'Dora 24680'],
])('%j finds %s', async (typed, name) => {
  const device: typeof import('@test/platform/system/locale') = require('@/platform/system/locale');
  // The American time zone lets Ben's number be found without its country code.
  device.setDeviceLocale({ timeZone: 'America/New_York' });
  const { peopleQuery }: typeof import('./peopleQuery') = require('./peopleQuery');
  const { users } = await app.queryClient.fetchQuery(peopleQuery(ANNA, typed));
  // Compares the whole list, so a second person or a repeated match would fail, too.
  expect(users.map((user) => user.name)).toEqual([name]);
});
