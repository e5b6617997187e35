import { type Browser, type BrowserServer, chromium } from 'playwright-core';
import { shareBrowser } from '../scripts/browser';

let server: BrowserServer | undefined;

/** Once for all journeys, and outside of their sandboxes, which cannot load the packaged browser. */
export async function openSharedBrowser() {
  server = await shareBrowser();
  process.env.JOURNEY_BROWSER = server.wsEndpoint();
}

export const closeSharedBrowser = async () => server?.close();

/** For one journey: closing it leaves those of others open. */
export const joinSharedBrowser = (): Promise<Browser> => chromium.connect(process.env.JOURNEY_BROWSER ?? '');
