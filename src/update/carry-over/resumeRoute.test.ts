import { resetUpdater } from '@test/platform/system/bundleUpdater';
import { session } from '@/api/session/session';
import { claimResumeRoute, saveResumeRoute } from './resumeRoute';

const MINUTES = 60_000;

beforeEach(() => {
  jest.useFakeTimers();
  resetUpdater();
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
});
afterEach(() => jest.useRealTimers());

test.each<[string, string, Record<string, unknown>, unknown]>([
  ['a chat', '/chat/7', { id: '7', focus: '1' }, { pathname: '/chat/7', params: {} }],
  ['a section', '/files', { id: '', tab: 'apps' }, { pathname: '/files', params: { tab: 'apps' } }],
  ['a new chat', '/assistant', { id: 'new' }, null],
  ['the first page', '/', { id: '7' }, null],
])('%s comes back once', async (_, path, params, expected) => {
  await saveResumeRoute(path, params);
  expect(await claimResumeRoute('anna')).toEqual(expected);
  expect(await claimResumeRoute('anna')).toBeNull();
});

test.each<[string, { user?: string; ageMs?: number; late?: boolean; restarts?: number }, boolean]>([
  ['five minutes old', { ageMs: 5 * MINUTES }, true],
  ['older', { ageMs: 5 * MINUTES + 1 }, false],
  ['of somebody else', { user: 'ben' }, false],
  ['kept for a late restart, which came', { late: true, restarts: 1 }, true],
  ['kept for a late restart, but the app was ended', { late: true }, false],
])('a page %s: %j', async (_, { user = 'anna', ageMs = 0, late, restarts = 0 }, comesBack) => {
  await saveResumeRoute('/files', {}, late);
  jest.setSystemTime(Date.now() + ageMs);
  resetUpdater({ restartCount: restarts });
  expect((await claimResumeRoute(user)) !== null).toBe(comesBack);
  expect(await claimResumeRoute('anna')).toBeNull();
});
