import { createServer, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { streamingRequest } from './streamingRequest.web';

let server: Server | null = null;

const serve = (answer: RequestListener): Promise<string> =>
  new Promise((resolve) => {
    const started = createServer(answer).listen(0, 'localhost', () => {
      resolve(`http://localhost:${(started.address() as AddressInfo).port}/`);
    });
    server = started;
  });

afterEach(() => {
  server?.closeAllConnections();
  server?.close();
});

async function collect(text: AsyncIterable<string>, onPiece = (_: string) => {}) {
  let all = '';
  for await (const piece of text) {
    all += piece;
    onPiece(piece);
  }
  return all;
}

test('text arrives before the response is complete, without split characters', async () => {
  const bytes = Buffer.from('你好 😀');
  let sendRest = () => {};
  const url = await serve((_, answer) => {
    answer.writeHead(202, { 'X-Reply': 'r1' });
    answer.write(bytes.subarray(0, 4));
    sendRest = () => answer.end(bytes.subarray(4));
  });
  const { status, headers, text } = await streamingRequest({ url });
  const pieces: string[] = [];
  await collect(text, (piece) => {
    pieces.push(piece);
    sendRest();
  });
  expect([status, headers['x-reply'], pieces]).toEqual([202, 'r1', ['你', '好 😀']]);
});

test('a broken connection throws instead of ending the text', async () => {
  const url = await serve((_, answer) => {
    answer.write('half');
    setImmediate(() => answer.destroy());
  });
  await expect(streamingRequest({ url }).then(({ text }) => collect(text))).rejects.toThrow();
});

test.each(['aborting', 'reading no further'])('%s closes the connection', async (way) => {
  const source = new AbortController();
  let freed = () => {};
  const connectionFreed = new Promise<void>((resolve) => {
    freed = resolve;
  });
  const url = await serve((_, answer) => {
    answer.on('close', freed);
    answer.write('first');
  });
  const { text } = await streamingRequest({ url, signal: source.signal });
  if (way === 'aborting') {
    await expect(collect(text, () => source.abort())).rejects.toThrow();
  } else {
    for await (const _ of text) break;
  }
  await connectionFreed;
});
