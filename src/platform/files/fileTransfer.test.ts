import '@test/browserPage';
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import * as deviceFiles from '@test/platform/files/fileSystem';
import * as deviceTransfer from '@test/platform/files/fileTransfer';
import * as browserFiles from './fileSystem.web';
import * as browserTransfer from './fileTransfer.web';

let answer: RequestListener = () => {};
const server = createServer((request, response) => answer(request, response));
let url = '';

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  url = `http://localhost:${(server.address() as AddressInfo).port}/`;
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});

// The browser version and the test double must behave like the phone version.
describe.each([
  ['browser', browserTransfer, browserFiles],
  ['double', deviceTransfer, deviceFiles],
])('downloads: %s', (_, { downloadFile }, { documentFolder, readText, writeText }) => {
  const toUri = `${documentFolder}films/a%20b.txt`;

  test('the downloaded file replaces the old one, whatever the status', async () => {
    await writeText(toUri, 'old');
    answer = ({ headers }, response) => {
      response.writeHead(410, { 'X-Why': String(headers['x-token']), 'Content-Length': 4 }).end('gone');
    };
    const progress: unknown[] = [];
    const { status, headers } = await downloadFile({
      url,
      toUri,
      headers: { 'X-Token': 'mine' },
      onProgress: (bytes, total) => progress.push([bytes, total]),
    });
    expect([status, headers['x-why'], await readText(toUri)]).toEqual([410, 'mine', 'gone']);
    expect(progress.at(-1)).toEqual([4, 4]);
  });

  test.each(['breaks', 'is aborted'])('a download that %s leaves the old file', async (end) => {
    await writeText(toUri, 'old');
    const source = new AbortController();
    answer = (request, response) => {
      response.writeHead(200, { 'Content-Length': 100 }).write('half');
      if (end === 'breaks') setImmediate(() => request.socket.destroy());
    };
    const onProgress = () => end === 'breaks' || source.abort();
    await expect(downloadFile({ url, toUri, onProgress, signal: source.signal })).rejects.toThrow();
    expect(await readText(toUri)).toBe('old');
  });
});
