import { BEN, CLEO } from '@service/account/seededAccounts';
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

test('people and computers show by themselves though each could not be read once', async () => {
  for (const path of ['/friends', '/conversations/*/member-computers']) {
    await service.fail({ path, method: 'GET', times: 1, status: 500 });
  }
  const people = anna.openPeople(SEEDED_CHATS.shared, () => {});
  await until(() => people.state.get().load !== 'loading');
  expect(people.state.get()).toMatchObject({ load: 'ready', computers: { record: { my_role: 'owner' } } });
});

test('a change counts, though its answer was lost', async () => {
  const added: unknown[] = [];
  const people = anna.openPeople(SEEDED_CHATS.shared, (...news) => added.push(news));
  const now = people.state.get;
  await until(() => now().load === 'ready');
  expect(now().roster).toMatchObject([{ user_id: BEN }]);
  const wanted = now().roster[0]?.role === 'member' ? 'viewer' : 'member';
  await service.fail({ path: '/conversations/*/members/*', method: 'PATCH', drop: 1 });
  people.setRole(BEN, wanted);
  await until(() => !now().busy);
  const { members } = await anna.api.getConversationMembers(SEEDED_CHATS.shared);
  expect([members?.[0]?.role, now().roster[0]?.role]).toEqual([wanted, wanted]);

  people.setRole(BEN, wanted === 'member' ? 'viewer' : 'member');
  people.setRole(BEN, wanted);
  await until(() => !now().busy);
  const { members: after } = await anna.api.getConversationMembers(SEEDED_CHATS.shared);
  expect([after?.[0]?.role, now().roster[0]?.role]).toEqual([wanted, wanted]);

  await service.fail({ path: '/conversations/*/member-computers', method: 'PUT', drop: 1 });
  people.toggleComputer('device-mac');
  await until(() => !now().isSharingComputers);
  const { devices } = await anna.api.getMemberComputers(SEEDED_CHATS.shared);
  expect(now().computers?.choice.devices).toEqual(devices);
  expect(devices).toContain('device-mac');

  await service.fail({ path: '/conversations/*/members', method: 'POST', drop: 1 });
  people.togglePicked(CLEO);
  await people.add();
  expect(added).toEqual([[1, true]]);
  expect(now()).toMatchObject({ error: '', roster: [{ user_id: BEN }, { user_id: CLEO }] });
});

test('who closes the sheet at once hears that somebody could not be removed', async () => {
  const told: string[] = [];
  const people = anna.openPeople(
    SEEDED_CHATS.shared,
    () => {},
    (text) => told.push(text),
  );
  await until(() => people.state.get().load === 'ready');
  await service.fail({ path: '/conversations/*/members/*', method: 'DELETE', status: 500 });
  people.remove(BEN);
  people.close();
  await until(() => told.length);
  expect(told).toEqual(["Couldn't save. Try again."]);
});
