import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';
import { setInstalledAt } from '@test/platform/system/appInfo';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { SEEN_UPDATE, updateToSay } from './updateToSay';

test.each([
  ['another update was seen', 'old', { id: 'new', createdAt: 1 }, 0, 'new'],
  ['this update was seen', 'new', { id: 'new', createdAt: 2 }, 1, null],
  ['the update is older than the installed app', 'old', { id: 'new', createdAt: 1 }, 2, null],
  ['a fresh installation', null, { id: 'new', createdAt: 2 }, 1, 'new'],
  ['a fresh installation, age of the update unknown', null, { id: 'new', createdAt: null }, 1, null],
  ['the version that came with the app', 'old', { id: null, createdAt: 2 }, 1, null],
])('update to announce: %s', async (_, seen, running, installedAt, expected) => {
  resetKeyValueStorage(seen === null ? {} : { [SEEN_UPDATE]: seen });
  Object.assign(bundleUpdater.running, running);
  setInstalledAt(installedAt);
  expect(await updateToSay()).toBe(expected);
  if (expected === null) expect(storedTexts()[SEEN_UPDATE]).toBe(running.id ?? 'embedded');
});
