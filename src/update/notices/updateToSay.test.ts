import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';
import { setInstalledAt } from '@test/platform/system/appInfo';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { SEEN_UPDATE, updateToSay } from './updateToSay';

test.each([
  ['after another one', 'old', { id: 'new', createdAt: 1 }, 0, 'new'],
  ['the same again', 'new', { id: 'new', createdAt: 2 }, 1, null],
  ['older than the app', 'old', { id: 'new', createdAt: 1 }, 2, null],
  ['on a fresh installation', null, { id: 'new', createdAt: 2 }, 1, 'new'],
  ['on a fresh installation, of unknown age', null, { id: 'new', createdAt: null }, 1, null],
  ['what came with the app', 'old', { id: null, createdAt: 2 }, 1, null],
])('an update is told: %s', async (_, seen, running, installedAt, told) => {
  resetKeyValueStorage(seen === null ? {} : { [SEEN_UPDATE]: seen });
  Object.assign(bundleUpdater.running, running);
  setInstalledAt(installedAt);
  expect(await updateToSay()).toBe(told);
  if (told === null) expect(storedTexts()[SEEN_UPDATE]).toBe(running.id ?? 'embedded');
});
