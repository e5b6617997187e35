/*
 * Tests the order in which model choices reach the server, their tie to the account that made
 * them, and the storing of a site read with the preferences. Requests go to a recording server,
 * whose list of received calls is compared. Each test starts signed in as ana.
 */
import { recordingServer } from '@test/recordingServer';

let calls: typeof import('./preferences').preferenceCalls;
let session: typeof import('@/api/session/session').session;
const server = recordingServer();

beforeAll(async () => {
  // Loaded here instead of by an import at the top, so that the recording server is set up first.
  calls = require('./preferences').preferenceCalls;
  session = require('@/api/session/session').session;
});
beforeEach(async () => {
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
});

test('choices of a model are sent in order, also after a failed one, and before preferences are read', async () => {
  server.answer({ status: 500 }, { body: {} });
  // None of the three calls is awaited at once, so that they overlap and only the queue can put
  // them in order.
  const failed = calls.updateChatSelection('a', 'low');
  const saved = calls.updateConversationSelection('c', 'b', 'high');
  const read = calls.getPreferences();

  await expect(failed).rejects.toMatchObject({ status: 500 });
  await Promise.all([saved, read]);
  expect(server.received).toEqual([
    'PUT /preferences {"preferred_model":"a","preferred_reasoning_effort":"low"}',
    'PUT /conversations/c/selection {"model":"b","reasoning_effort":"high"}',
    'GET /preferences',
  ]);
});

test('a choice is never saved for another account', async () => {
  const first = calls.updateChatSelection('a', 'low');
  // Still waiting behind the first choice when ben signs in, so its own check of the account must
  // stop it.
  const second = calls.updateChatSelection('b', 'low');
  await session.setAuth({ id: 'ben' }, 'access', 'refresh');

  await expect(first).rejects.toThrow();
  await expect(second).rejects.toThrow('Account changed');
  expect(server.received.filter((call) => call.includes('"b"'))).toEqual([]);

  await session.clear();
  await expect(calls.updateChatSelection('a', 'low')).rejects.toThrow('Sign in required');
});

test('applies a site that was chosen on another device', async () => {
  server.answer({ body: { global_site: true } });
  await calls.getPreferences();
  expect(session.getUser()).toMatchObject({ id: 'ana', global_site: true });
});
