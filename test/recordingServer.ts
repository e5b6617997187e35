import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';

type Answer =
  { status?: number; body?: unknown } | ((request: IncomingMessage, response: ServerResponse) => void);

/**
 * A server for the tests of one file that records requests and answers as told. The app's settings point to
 * it: load the app's modules with `require` once it runs.
 */
export function recordingServer() {
  /** Method, path below the API root and body of each request. */
  const received: string[] = [];
  const answers: Answer[] = [];
  let otherwise: Answer = { body: {} };

  const server = createServer(async (request, response) => {
    let body = '';
    for await (const piece of request) body += piece;
    received.push(`${request.method} ${request.url?.replace(/^\/api/, '')} ${body}`.trim());

    const answer = answers.shift() ?? otherwise;
    if (typeof answer === 'function') return answer(request, response);
    response.statusCode = answer.status ?? 200;
    response.end(answer.body === undefined ? '' : JSON.stringify(answer.body));
  });

  const reset = () => {
    received.length = 0;
    answers.length = 0;
    otherwise = { body: {} };
  };

  beforeAll(async () => {
    await new Promise<void>((resolve) => server.listen(0, resolve));
    const address = server.address();
    if (typeof address !== 'object' || !address) throw new Error('The server has no port');
    Reflect.set(globalThis, 'durivSettings', {
      internationalOrigin: `http://localhost:${address.port}`,
      mainlandOrigin: 'http://localhost:4811',
    });
  });
  beforeEach(reset);
  afterAll(() => {
    server.closeAllConnections();
    server.close();
  });

  return {
    received,
    /** Clears requests and answers; also called before each test. */
    reset,
    /** Answers to the next requests, in this order; the last one is repeated. */
    answer(...next: Answer[]) {
      answers.splice(0, answers.length, ...next);
      otherwise = next.at(-1) ?? { body: {} };
    },
  };
}
