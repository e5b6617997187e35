import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { startService } from '@service/startService';
import type { Browser, Page } from 'playwright-core';
import { openBrowser } from '../scripts/browser';

export const PHONE = { width: 390, height: 844 };
export const TABLET = { width: 1024, height: 768 };

export type Visit = {
  /** Signed in as this seeded account; null: nobody. */
  account?: string | null;
  size?: { width: number; height: number };
  scheme?: 'light' | 'dark';
  locale?: string;
};

export type RunningApp = {
  service: Awaited<ReturnType<typeof startService>>;
  /** A fresh browser profile with the app open at a path. */
  open(path?: string, visit?: Visit): Promise<Page>;
  /** Calls a switch of the service, as /dev/fail. */
  dev(path: string, body?: unknown): Promise<unknown>;
  close(): Promise<void>;
};

const SEEDED_PASSWORD = 'password1';

async function signIn(api: string, account: string) {
  const answer = await fetch(`${api}/api/login-with-password`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ account, password: SEEDED_PASSWORD }),
  });
  if (!answer.ok) throw new Error(`${account} could not sign in: ${answer.status} ${await answer.text()}`);
  return answer.json();
}

/** The built app with a service of its own, on free ports: journeys don't meet each other. */
export async function runApp(): Promise<RunningApp> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'duriv-'));
  const service = await startService({
    ports: [0, 0],
    dataFolder,
    dev: true,
    webFolder: resolve('dist/web'),
  });
  let browser: Browser | undefined;

  return {
    service,
    async open(
      path = '/',
      { account = 'anna@example.com', size = PHONE, scheme = 'light', locale = 'en-US' } = {},
    ) {
      browser ??= await openBrowser();
      const context = await browser.newContext({
        viewport: size,
        colorScheme: scheme,
        locale,
        hasTouch: size === PHONE,
      });
      if (account) {
        const signedIn = await signIn(service.international, account);
        await context.addInitScript((answer) => {
          // Only the first page of a profile: what the app stored later must stand.
          if (sessionStorage.length) return;
          sessionStorage.setItem('duriv.session.user', JSON.stringify(answer.user));
          sessionStorage.setItem('duriv.session.access', answer.access_token);
          sessionStorage.setItem('duriv.session.refresh', answer.refresh_token);
        }, signedIn);
      }
      const page = await context.newPage();
      await page.goto(service.international + path);
      return page;
    },
    async dev(path, body = {}) {
      const answer = await fetch(`${service.international}/dev/${path}`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(body),
      });
      if (!answer.ok) throw new Error(`/dev/${path}: ${answer.status} ${await answer.text()}`);
      return answer.json();
    },
    async close() {
      await browser?.close();
      await service.close();
      rmSync(dataFolder, { recursive: true, force: true });
    },
  };
}
