/*
 * Checks how calls are settled when their answer is lost. The first test runs client methods
 * against a service that drops an answer on the path of each change; the others drive
 * `createSendOrFind` and `retryOnce` with mocks that fail with status 0.
 */
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { ApiError } from './apiError';
import { createSendOrFind, retryOnce } from './lostAnswers';

const service = liveService();
const noAnswer = new ApiError(0, 'Network error');

test('a change whose answer was lost still succeeds', async () => {
  const { api, leave } = await startClient(service.origins().international, undefined, { follows: false });
  const [routine] = await api.listSchedules('en');
  const [entry] = (await api.getMemory()).topics ?? [];
  // Stops with a clear message if the service has no sample data, and narrows both types for the
  // calls below.
  if (!routine || !entry) throw new Error('Nothing to change');
  const lose = (path: string) => service.fail({ path, drop: 1 });

  await lose('/memory/settings');
  expect(await api.setMemoryEnabled(false)).toMatchObject({ enabled: false });
  await lose('/memory/topics/*');
  expect(await api.editMemoryTopic(entry.id, { title: 'Tea', text: 'At four' })).toMatchObject({
    title: 'Tea',
  });
  await lose('/today/schedules/*');
  expect(await api.patchSchedule(routine.id, { status: 'paused' }, 'en')).toMatchObject({ status: 'paused' });
  await lose('/skills/*');
  expect(await api.installSkill('s-pdf', true)).toMatchObject({ installed: true });

  const [asks] = (await api.listFriends()).incoming ?? [];
  if (!asks) throw new Error('Nobody asks');
  await lose('/friends/u/*/befriend');
  const { room_id } = await api.requestFriend(asks.user_id);
  expect(room_id).toBeTruthy();
  await lose('/friends/*');
  expect(await api.removeFriend(asks.friendship_id)).toMatchObject({ success: true });
  leave();
});

test('if the search fails too, the next try searches before it sends again', async () => {
  const sendOnce = createSendOrFind<string>();
  const send = jest.fn().mockRejectedValue(noAnswer);
  // The first search fails, so the first try ends in doubt; the second search finds 'done'.
  const find = jest.fn().mockRejectedValueOnce(noAnswer).mockResolvedValue('done');
  await expect(sendOnce('one', send, find)).rejects.toThrow();
  // This `find` finds nothing, so the one of the first try must be used.
  expect(await sendOnce('one', send, async () => null)).toBe('done');
  // Still one call after two tries: the second was settled by the search alone.
  expect(send).toHaveBeenCalledTimes(1);
  // Nothing is in doubt under this name, so it is sent at once, which makes two calls.
  await expect(sendOnce('another', send, async () => null)).rejects.toThrow();
  expect(send).toHaveBeenCalledTimes(2);
});

test('a request from long ago is not repeated, because there may be a newer one', async () => {
  jest.useFakeTimers();
  const send = jest.fn(async () => {
    // Moves the fake clock on by an hour while the call is under way, so its failure comes too
    // late for another try.
    jest.advanceTimersByTime(3_600_000);
    throw noAnswer;
  });
  await expect(retryOnce(send)).rejects.toThrow();
  expect(send).toHaveBeenCalledTimes(1);
});
