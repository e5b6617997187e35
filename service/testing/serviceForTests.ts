/*
 * Gives a test suite a real service on free ports with a temporary data folder, and helpers to
 * call it. Calling it registers `beforeAll` and `afterAll`, so it belongs where hooks may be
 * registered, and the helpers work only once the first hook has run.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { isRecord } from '../core/http';
import { type RunningService, startService } from '../startService';

export type Answer = { status: number; headers: Headers; body: Record<string, unknown> };

export function serviceForTests() {
  const dataFolder = mkdtempSync(join(tmpdir(), 'duriv-service-'));
  let running: RunningService;
  beforeAll(async () => {
    running = await startService({ ports: [0, 0], dataFolder, dev: true });
  });
  afterAll(async () => {
    await running.close();
    rmSync(dataFolder, { recursive: true, force: true });
  });

  // Reads `running` on each call, because a restart may change the port. Paths under `/dev/` go
  // without the `/api` prefix.
  const url = (path: string) => running.international + (path.startsWith('/dev/') ? path : `/api${path}`);

  async function call(method: string, path: string, body?: unknown, token?: string): Promise<Answer> {
    const answer = await fetch(url(path), {
      method,
      headers: token ? { Authorization: `Bearer ${token}` } : {},
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    // An empty answer becomes `{}`, and JSON that `isRecord` rejects is put under `list`, so
    // `body` is a record either way.
    const content: unknown = JSON.parse((await answer.text()) || '{}');
    return {
      status: answer.status,
      headers: answer.headers,
      body: isRecord(content) ? content : { list: content },
    };
  }

  return {
    url,
    call,
    async signIn(account = 'anna@example.com') {
      const { body } = await call('POST', '/login-with-password', { account, password: 'password1' });
      return String(body.access_token);
    },
    // Uses the same data folder, so tests can check what outlives a restart.
    async restart() {
      await running.close();
      running = await startService({ ports: [0, 0], dataFolder, dev: true });
    },
  };
}
