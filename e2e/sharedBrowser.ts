import { type Browser, type BrowserServer, chromium } from 'playwright-core';
import { openBrowser, shareBrowser } from '../scripts/browser';

let server: BrowserServer | undefined;

/** Once for all journeys, and outside of their sandboxes, which cannot load the packaged browser. */
export async function openSharedBrowser() {
  server = await shareBrowser();
  process.env.JOURNEY_BROWSER = server.wsEndpoint();
}

export const closeSharedBrowser = async () => server?.close();

/** For one journey: closing it leaves those of others open. Pictures and benches have a browser to themselves. */
export function joinSharedBrowser(): Promise<Browser> {
  const shared = process.env.JOURNEY_BROWSER;
  return shared ? chromium.connect(shared) : openBrowser();
}
