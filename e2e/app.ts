import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { startService } from '@service/startService';
import type { Browser, Page } from 'playwright-core';
import { openBrowser } from '../scripts/browser';
import { tapLikePeople } from './tapLikePeople';

export const PHONE = { width: 390, height: 844 };
export const TABLET = { width: 1024, height: 768 };

/** Opened at this path, a browser is signed in, but the app hasn't started. */
export const PAGE_WITHOUT_APP = '/favicon.ico';

export type Visit = {
  /** The seeded account that is signed in; null: nobody. */
  account?: string | null;
  /** The welcome page was seen before. */
  onboarded?: boolean;
  size?: { width: number; height: number };
  scheme?: 'light' | 'dark';
  locale?: string;
  /** The language chosen on the device; by default the account's or the browser's. */
  language?: string;
};

export type RunningApp = {
  service: Awaited<ReturnType<typeof startService>>;
  /** A fresh browser profile with the app open at a path. */
  open(path?: string, visit?: Visit): Promise<Page>;
  unplug(): Promise<void>;
  plugIn(): Promise<void>;
  /** Calls a `/dev` switch of the service, such as "fail". */
  dev(path: string, body?: unknown): Promise<unknown>;
  close(): Promise<void>;
};

declare global {
  /** Their texts are printed when a journey fails. */
  var pagesOfJourney: Page[] | undefined;
}

/** Long, since busy machines are slow. */
const PATIENCE_MS = 60_000;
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

/** Runs the built app with a service and a browser of its own, so that journeys don't disturb each other. */
export async function runApp(): Promise<RunningApp> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'duriv-'));
  const service = await startService({
    ports: [0, 0],
    dataFolder,
    dev: true,
    webFolder: resolve('dist/web'),
  });
  let browser: Promise<Browser> | undefined;

  const dev: RunningApp['dev'] = async (path, body = {}) => {
    const answer = await fetch(`${service.international}/dev/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
    if (!answer.ok) throw new Error(`/dev/${path}: ${answer.status} ${await answer.text()}`);
    return answer.json();
  };
  // Announcements would appear in the middle of journeys.
  await dev('news', { on: false });
  const setPlugged = async (up: boolean) => {
    for (const port of ['international', 'mainland']) await dev('origin', { port, up });
  };

  return {
    service,
    dev,
    unplug: () => setPlugged(false),
    plugIn: () => setPlugged(true),
    async open(
      path = '/',
      {
        account = 'anna@example.com',
        onboarded = true,
        size = PHONE,
        scheme = 'light',
        locale = 'en-US',
        language,
      } = {},
    ) {
      browser ??= openBrowser();
      const context = await (await browser).newContext({
        viewport: size,
        colorScheme: scheme,
        locale,
        hasTouch: size === PHONE,
      });
      context.setDefaultTimeout(PATIENCE_MS);
      const stored: Record<string, string> = onboarded ? { 'duriv.onboarded': '1' } : {};
      if (language) stored['duriv.lang.pref'] = language;
      if (account) {
        const answer = await signIn(service.international, account);
        stored['duriv.session.user'] = JSON.stringify(answer.user);
        stored['duriv.session.access'] = answer.access_token;
        stored['duriv.session.refresh'] = answer.refresh_token;
      }
      await context.addInitScript((values) => {
        // Only on a profile's first page: later ones keep what the app has stored.
        if (localStorage.getItem('journey')) return;
        for (const [key, value] of Object.entries({ ...values, journey: 'begun' }))
          localStorage.setItem(key, value);
      }, stored);
      const page = await context.newPage();
      tapLikePeople(page);
      globalThis.pagesOfJourney?.push(page);
      await page.goto(service.international + path);
      return page;
    },
    async close() {
      await (await browser)?.close();
      await service.close();
      rmSync(dataFolder, { recursive: true, force: true });
    },
  };
}
