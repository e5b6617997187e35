/*
 * Tests the store behind the sheet for adding people against a running test service, without
 * rendering anything. Each test opens a store for a seeded chat, waits until it has loaded and
 * makes chosen requests fail or lose their answers. The expectations compare the store with what
 * the service has saved, so that neither drifts from the other unnoticed.
 */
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

test('friends are added, then the chosen computers are shared; if that fails, it can be repeated', async () => {
  // Collects the arguments of each `onAdded` call, so the number of calls is checked as well.
  const added: unknown[] = [];
  const people = anna.openPeople(SEEDED_CHATS.long, (...news) => added.push(news));
  const state = people.state.get;
  await until(() => state().load === 'ready');
  people.toggleComputer('device-mac');
  people.togglePicked(BEN);
  // Has to be set before `add`, which saves the computers as its second step, after the friends.
  await service.fail({ path: '/conversations/*/member-computers', method: 'PUT', status: 500 });
  await people.add();
  // One friend was added, but the whole isn't done. The choice of computers falls back to the
  // empty one that the service still has.
  expect(added).toEqual([[1, false]]);
  expect(state()).toMatchObject({
    error: "Couldn't save. Try again.",
    computers: { choice: { devices: [] } },
  });

  // The chat has a member by now, so a toggle is saved without another call of `add`.
  people.toggleComputer('device-mac');
  await until(() => !state().isSharingComputers);
  const shared = await anna.api.getMemberComputers(SEEDED_CHATS.long);
  expect(shared).toMatchObject({ set: true, cloud: false, devices: ['device-mac'] });

  await service.fail({ path: '/conversations/*/members/*', method: 'PATCH', status: 500 });
  people.setRole(BEN, 'member');
  // The new role shows at once, before the service has answered. When the request fails, the
  // roster returns to the role from before.
  expect(state().roster).toMatchObject([{ user_id: BEN, role: 'member' }]);
  await until(() => !state().busy);
  expect(state().roster).toMatchObject([{ user_id: BEN, role: 'viewer' }]);
});

test('members and computers load after one failure of each request', async () => {
  // Each path fails exactly once, so the store can only become ready if both requests are repeated
  // without help from the test.
  for (const path of ['/friends', '/conversations/*/member-computers']) {
    await service.fail({ path, method: 'GET', times: 1, status: 500 });
  }
  const people = anna.openPeople(SEEDED_CHATS.shared, () => {});
  await until(() => people.state.get().load !== 'loading');
  expect(people.state.get()).toMatchObject({ load: 'ready', computers: { record: { my_role: 'owner' } } });
});

test('saved changes count although their answers were lost', async () => {
  const added: unknown[] = [];
  const people = anna.openPeople(SEEDED_CHATS.shared, (...news) => added.push(news));
  const state = people.state.get;
  await until(() => state().load === 'ready');
  expect(state().roster).toMatchObject([{ user_id: BEN }]);
  // Takes the opposite of the present role, so the change is a real one whatever the seeded role
  // is.
  const wanted = state().roster[0]?.role === 'member' ? 'viewer' : 'member';
  // The change gets saved but its answer is lost, so the store must not simply go back to the old
  // role.
  await service.fail({ path: '/conversations/*/members/*', method: 'PATCH', drop: 1 });
  people.setRole(BEN, wanted);
  await until(() => !state().busy);
  const { members } = await anna.api.getConversationMembers(SEEDED_CHATS.shared);
  expect([members?.[0]?.role, state().roster[0]?.role]).toEqual([wanted, wanted]);

  // The second change comes while the first is still under way. The last one has to win both in
  // the service and in the store.
  people.setRole(BEN, wanted === 'member' ? 'viewer' : 'member');
  people.setRole(BEN, wanted);
  await until(() => !state().busy);
  const { members: after } = await anna.api.getConversationMembers(SEEDED_CHATS.shared);
  expect([after?.[0]?.role, state().roster[0]?.role]).toEqual([wanted, wanted]);

  await service.fail({ path: '/conversations/*/member-computers', method: 'PUT', drop: 1 });
  people.toggleComputer('device-mac');
  await until(() => !state().isSharingComputers);
  const { devices } = await anna.api.getMemberComputers(SEEDED_CHATS.shared);
  expect(state().computers?.choice.devices).toEqual(devices);
  expect(devices).toContain('device-mac');

  // Adding somebody whose answer is lost still counts as done, with one person added and no error
  // left behind.
  await service.fail({ path: '/conversations/*/members', method: 'POST', drop: 1 });
  people.togglePicked(CLEO);
  await people.add();
  expect(added).toEqual([[1, true]]);
  expect(state()).toMatchObject({ error: '', roster: [{ user_id: BEN }, { user_id: CLEO }] });
});

// Closing directly after `remove` means the failure arrives when no error line is left to show it,
// so it has to come through the third callback, once.
test('a member who could not be removed is reported also after the sheet was closed', async () => {
  const failures: string[] = [];
  const people = anna.openPeople(
    SEEDED_CHATS.shared,
    () => {},
    (text) => failures.push(text),
  );
  await until(() => people.state.get().load === 'ready');
  await service.fail({ path: '/conversations/*/members/*', method: 'DELETE', status: 500 });
  people.remove(BEN);
  people.close();
  await until(() => failures.length);
  expect(failures).toEqual(["Couldn't save. Try again."]);
});
