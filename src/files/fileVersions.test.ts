import { api } from '@/api/api';
import { newestVersion, noteRestoredVersion, restoredVersion } from './fileVersions';

test('a file that changes after one of its versions was restored opens as it is now', async () => {
  noteRestoredVersion('7', 4);
  jest.spyOn(api, 'kbRevisions').mockResolvedValue({ items: [{ version: 5 }, { version: 4 }] });
  await newestVersion('7');
  expect(restoredVersion('7')).toBe(5);
});
