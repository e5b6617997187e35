import { restartApp } from '@test/restartApp';

type Launch = typeof import('./wantedPage');

test('a link that waits for a sign-in survives a restart, but not after another page has opened', async () => {
  const before: Launch = require('./wantedPage');
  before.rememberWantedPage('/search');
  await new Promise(setImmediate);

  restartApp();
  const withCode: Launch = require('./wantedPage');
  await withCode.recallWantedPage();
  expect(withCode.wantedPage('ana')).toBe('/search');

  restartApp();
  const byNotification: Launch = require('./wantedPage');
  byNotification.forgetWantedPage();
  await new Promise(setImmediate);

  restartApp();
  const later: Launch = require('./wantedPage');
  await later.recallWantedPage();
  expect(later.wantedPage('ana')).toBeNull();
});
