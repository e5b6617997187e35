import { BEN } from '@service/account/seededAccounts';
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { until } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { type ShareClient, startShareClient } from '@test/shareClient';

const service = liveService();
let anna: ShareClient;
beforeAll(async () => {
  anna = await startShareClient(service.origins().international);
});
afterAll(() => anna.leave());

test('friends come in with the computers that were chosen; what could not be lent is told, and can be again', async () => {
  const added: unknown[] = [];
  const people = anna.openPeople(SEEDED_CHATS.long, (...news) => added.push(news));
  const now = people.state.get;
  await until(() => now().load === 'ready');
  people.toggleComputer('device-mac');
  people.togglePicked(BEN);
  await service.fail({ path: '/conversations/*/member-computers', method: 'PUT', status: 500 });
  await people.add();
  expect(added).toEqual([[1, false]]);
  expect(now()).toMatchObject({ error: "Couldn't save. Try again.", computers: { choice: { devices: [] } } });

  people.toggleComputer('device-mac');
  await until(() => !now().isSharingComputers);
  const lent = await anna.api.getMemberComputers(SEEDED_CHATS.long);
  expect(lent).toMatchObject({ set: true, cloud: false, devices: ['device-mac'] });

  await service.fail({ path: '/conversations/*/members/*', method: 'PATCH', status: 500 });
  people.setRole(BEN, 'member');
  expect(now().roster).toMatchObject([{ user_id: BEN, role: 'member' }]);
  await until(() => !now().busy);
  expect(now().roster).toMatchObject([{ user_id: BEN, role: 'viewer' }]);
});
