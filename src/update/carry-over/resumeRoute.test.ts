import { resetUpdater } from '@test/platform/system/bundleUpdater';
import { bringBack } from '@test/platform/system/launchIntent';
import { session } from '@/api/session/session';
import { claimResumeRoute, type ResumedAfter, saveResumeRoute } from './resumeRoute';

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

type Run = {
  user?: string;
  ageMs?: number;
  after?: ResumedAfter;
  restarts?: number;
  wasEndedInBackground?: boolean;
};

test.each<[string, Run, boolean]>([
  ['five minutes old', { ageMs: 5 * MINUTES }, true],
  ['older', { ageMs: 5 * MINUTES + 1 }, false],
  ['of somebody else', { user: 'ben' }, false],
  ['kept for a late restart, which came', { after: 'lateRestart', restarts: 1 }, true],
  ['kept for a late restart, but the app was ended', { after: 'lateRestart' }, false],
  [
    'left half an hour before the system ended the app',
    { after: 'endBySystem', wasEndedInBackground: true, ageMs: 30 * MINUTES },
    true,
  ],
  ['left by who opens the app anew', { after: 'endBySystem' }, false],
])(
  'a page %s: %j',
  async (_, { user = 'anna', ageMs = 0, after, restarts = 0, wasEndedInBackground = false }, comesBack) => {
    await saveResumeRoute('/files', {}, after);
    bringBack(wasEndedInBackground);
    jest.setSystemTime(Date.now() + ageMs);
    resetUpdater({ restartCount: restarts });
    expect((await claimResumeRoute(user)) !== null).toBe(comesBack);
    expect(await claimResumeRoute('anna')).toBeNull();
  },
);

test('who has gone on to a new chat is not led back to an older one', async () => {
  await saveResumeRoute('/chat/7', { id: '7' });
  await saveResumeRoute('/assistant', { id: 'new' }, 'endBySystem');
  expect(await claimResumeRoute('anna')).toBeNull();
});
