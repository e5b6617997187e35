import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { cacheFolder, readText, writeText } from './fileSystem';
import { appendFile, downloadFile, uploadForm } from './fileTransfer';

const file = `${cacheFolder}note.txt`;
const server = createServer(async (asked, answer) => {
  const body = await text(asked).catch(() => '');
  answer.writeHead(202, { 'Content-Type': asked.headers['content-type'] ?? 'text/plain' });
  answer.end(body || 'nothing sent');
});
let url = '';

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  url = `http://localhost:${(server.address() as AddressInfo).port}/`;
});
afterAll(() => server.close());

const formWithFile = () => {
  const form = new FormData();
  form.append('kind', 'note');
  appendFile(form, 'file', { uri: file, name: '笔记.txt', mime: 'text/plain' });
  return form;
};

test('a form arrives whole, and its progress is told on the way', async () => {
  await writeText(file, 'x'.repeat(200_000));
  const sent: number[] = [];
  const { status, headers, body } = await uploadForm({
    url,
    form: formWithFile(),
    onProgress: (bytes) => sent.push(bytes),
  });
  const received = await new Response(body, { headers }).formData();
  expect([status, ...received.getAll('kind')]).toEqual([202, 'note']);
  expect(received.getAll('file')).toMatchObject([{ name: '笔记.txt', size: 200_000 }]);
  expect(sent.length).toBeGreaterThan(2);
});

test('an upload can be broken off while it runs', async () => {
  const source = new AbortController();
  const upload = uploadForm({
    url,
    form: formWithFile(),
    onProgress: () => source.abort(),
    signal: source.signal,
  });
  await expect(upload).rejects.toMatchObject({ name: 'AbortError' });
});

test('a download lands in its file whatever the status', async () => {
  expect(await downloadFile({ url, toUri: file })).toMatchObject({ status: 202 });
  expect(await readText(file)).toBe('nothing sent');
});
