import { subscribe, unsubscribe } from 'node:diagnostics_channel';
import { mkdtempSync, rmSync } from 'node:fs';
import type { IncomingMessage } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type RunningService, startService } from '@service/startService';

const REQUESTS = 'http.server.request.start';

export type Fault = {
  path: string;
  method?: string;
  times?: number;
  status?: number;
  headers?: Record<string, string>;
  body?: unknown;
  delayMs?: number;
  drop?: boolean | number;
};

/**
 * Runs the local service for the tests of one file, and points the app's settings to it. Load the app's
 * modules with `require` once it runs.
 */
export function liveService() {
  const dataFolder = mkdtempSync(join(tmpdir(), 'duriv-live-'));
  let running: RunningService;

  beforeAll(async () => {
    running = await startService({ ports: [0, 0], dataFolder, dev: true });
    const { international, mainland } = running;
    Reflect.set(globalThis, 'durivSettings', {
      internationalOrigin: international,
      mainlandOrigin: mainland,
    });
  });
  afterAll(async () => {
    await running.close();
    rmSync(dataFolder, { recursive: true, force: true });
  });

  const post = async (path: string, body: unknown): Promise<unknown> => {
    const answer = await fetch(running.international + path, { method: 'POST', body: JSON.stringify(body) });
    return answer.json();
  };

  return {
    origins: () => running,
    /** The next requests meet these faults, in this order. */
    async fail(...faults: Fault[]) {
      for (const fault of faults) await post('/dev/fail', fault);
    },
    /** Resolves when the service receives a request to the path. */
    asked: (path: string) =>
      new Promise<void>((resolve) => {
        const look = (message: unknown) => {
          const { request } = message as { request: IncomingMessage };
          if (!request.url?.split('?')[0]?.endsWith(path)) return;
          unsubscribe(REQUESTS, look);
          resolve();
        };
        subscribe(REQUESTS, look);
      }),
    setOrigin: (port: 'international' | 'mainland', up: boolean) => post('/dev/origin', { port, up }),
    setHealth: (health: { net?: 'cn' | 'global' | null; app_api_cn?: boolean; app_site?: boolean }) =>
      post('/dev/health', health),
    reset: () => post('/dev/reset', {}),
    dev: (name: string, body: unknown = {}) => post(`/dev/${name}`, body),
    /** Restarts the service at the same addresses with its saved data. */
    async restart(whileDown: () => Promise<unknown> = async () => {}) {
      const ports = [running.international, running.mainland].map((origin) => Number(new URL(origin).port));
      await running.close();
      await whileDown();
      running = await startService({ ports: [ports[0] ?? 0, ports[1] ?? 0], dataFolder, dev: true });
    },
  };
}
