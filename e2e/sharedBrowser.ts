import { type Browser, type BrowserServer, chromium } from 'playwright-core';
import { openBrowser, shareBrowser } from '../scripts/browser';

let servers: readonly BrowserServer[] = [];

/** Started once for all journeys, outside jest's sandbox, which can't load the packaged browser. */
export async function openSharedBrowser() {
  const server = await shareBrowser();
  // With a process for each frame, as on people's computers: a busy frame can't block the app.
  const apart = await shareBrowser('--site-per-process');
  servers = [server, apart];
  process.env.JOURNEY_BROWSER = server.wsEndpoint();
  process.env.JOURNEY_BROWSER_APART = apart.wsEndpoint();
}

export const closeSharedBrowser = () => Promise.all(servers.map((server) => server.close()));

/**
 * A connection to the shared browser: closing it leaves the pages of other journeys open. Benchmarks and
 * `look` start a browser of their own.
 */
export function joinSharedBrowser(framesApart = false): Promise<Browser> {
  const { JOURNEY_BROWSER, JOURNEY_BROWSER_APART } = process.env;
  const shared = framesApart ? JOURNEY_BROWSER_APART : JOURNEY_BROWSER;
  return shared ? chromium.connect(shared) : openBrowser();
}
