import { resetUpdater } from '@test/platform/system/bundleUpdater';
import { restartApp } from '@test/restartApp';
import { noteIncomingBeforeReload } from '@/shell/incoming-files/handledBeforeReload';
import { openAddressOnce } from './addressOnce';

jest.mock('@/chat/requests/chatRoutes', () => ({ newTemporaryChatRoute: () => ({ params: {} }) }));

test("a link that was opened before a restart into a new version doesn't open again", async () => {
  resetUpdater();
  expect(await openAddressOnce({ path: 'duriv://chat/5', initial: false })).toBe('/chat/5');
  await noteIncomingBeforeReload();

  restartApp();
  const device: typeof import('@test/platform/system/bundleUpdater') = require('@test/platform/system/bundleUpdater');
  const anew: typeof import('./addressOnce') = require('./addressOnce');
  device.resetUpdater({ restartCount: 1 });
  expect(await anew.openAddressOnce({ path: 'duriv://chat/5', initial: true })).toBe('/');
  expect(await anew.openAddressOnce({ path: 'duriv://chat/6', initial: true })).toBe('/chat/6');
  expect(await anew.openAddressOnce({ path: 'duriv://chat/5', initial: false })).toBe('/chat/5');
});
