import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';

type Answer =
  { status?: number; body?: unknown } | ((request: IncomingMessage, response: ServerResponse) => void);

/**
 * For the tests of one file: a server that notes what it is asked and answers as the test says. The app's settings
 * lead to it: load the modules of the app with `require`, once it runs.
 */
export function recordingServer() {
  /** Method, path below the API root and body of each call. */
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
    /** Forgets what it was asked and told, as before each test. */
    reset,
    /** The next calls are answered in this order, all later ones like the last. */
    answer(...next: Answer[]) {
      answers.splice(0, answers.length, ...next);
      otherwise = next.at(-1) ?? { body: {} };
    },
  };
}
