import { type Browser, type BrowserServer, chromium } from 'playwright-core';
import { openBrowser, shareBrowser } from '../scripts/browser';

let servers: readonly BrowserServer[] = [];

/** Once for all journeys, and outside of their sandboxes, which cannot load the packaged browser. */
export async function openSharedBrowser() {
  const server = await shareBrowser();
  // As on people's computers, a page in a frame can't hold up the app there, but take the keys while the app is busy.
  const apart = await shareBrowser('--site-per-process');
  servers = [server, apart];
  process.env.JOURNEY_BROWSER = server.wsEndpoint();
  process.env.JOURNEY_BROWSER_APART = apart.wsEndpoint();
}

export const closeSharedBrowser = () => Promise.all(servers.map((server) => server.close()));

/** For one journey: closing it leaves those of others open. Pictures and benches have a browser to themselves. */
export function joinSharedBrowser(framesApart = false): Promise<Browser> {
  const { JOURNEY_BROWSER, JOURNEY_BROWSER_APART } = process.env;
  const shared = framesApart ? JOURNEY_BROWSER_APART : JOURNEY_BROWSER;
  return shared ? chromium.connect(shared) : openBrowser();
}
