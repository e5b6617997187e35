import 'fake-indexeddb/auto';
import { forceCloseDatabase } from 'fake-indexeddb';
import { keyValueStorage } from './keyValueStorage.web';

test('a connection that the browser has ended is opened anew', async () => {
  const opening = jest.spyOn(indexedDB, 'open');
  await keyValueStorage.setItem('a', '1');
  forceCloseDatabase(opening.mock.results[0]?.value.result);
  expect(await keyValueStorage.getItem('a')).toBe('1');
});
