import '@test/browserPage';
import { appendToFile } from './appendToFile.web';
import { readContent, writeContent } from './browserFiles';
import { cacheFolder, fileInfo, moveFile } from './fileSystem.web';

test('where the browser refuses Blobs, files keep their content and type all the same', async () => {
  const put = IDBObjectStore.prototype.put;
  jest.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, value, key) {
    if (value instanceof Blob || value.content instanceof Blob) throw new DOMException('', 'UnknownError');
    return put.call(this, value, key);
  });
  const [made, kept] = [`${cacheFolder}made`, `${cacheFolder}kept`];
  await writeContent(made, new Blob(['one '], { type: 'text/csv' }));
  await moveFile(made, kept);
  await writeContent(made, new Blob(['more']));
  await appendToFile(made, kept);
  const content = await readContent(kept);
  expect([content.type, await content.text()]).toEqual(['text/csv', 'one more']);
  expect(await fileInfo(kept)).toMatchObject({ size: 8 });
});
