/*
 * Adds up how much a browser has to load, in compressed megabytes. The first bench reads the built
 * files from disk, the second opens a shared chat in a browser and asks it what was fetched. Both
 * are sizes, not ratios.
 */
import { readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { SEEDED_LINKS } from '@service/sharing/seededLinks';
import type { Bench } from '../scripts/bench';
import { buildForBrowser, WEB_FOLDER } from '../scripts/webBuild';
import { withApp } from './withApp';

/** Compressed size of all that a browser fetches before it draws anything. */
async function startScriptMegabytes(): Promise<number> {
  await buildForBrowser();
  const page = readFileSync(join(WEB_FOLDER, 'index.html'), 'utf8');
  const scripts = [...page.matchAll(/<script[^>]* src="([^"]+)"/g)].map(([, address = '']) => address);
  // A script without its compressed file makes `statSync` throw, so it can't slip through as 0
  // bytes.
  return scripts.reduce((sum, address) => sum + statSync(join(WEB_FOLDER, `${address}.gz`)).size, 0) / 1e6;
}

/** Compressed size of all that is fetched until a visitor without an account can read. */
const sharedChatMegabytes = () =>
  withApp(async (app) => {
    const page = await app.open(`/web/s/${SEEDED_LINKS.chat.open}`, { account: null, onboarded: false });
    const bytes = await page.waitForFunction(() => {
      // A 0 keeps `waitForFunction` asking; the sum is taken once the text of the chat can be
      // read.
      if (!document.body.innerText.includes('Thank you!')) return 0;
      const fetched = performance.getEntriesByType('resource');
      return fetched.reduce((sum, entry) => sum + Number(Reflect.get(entry, 'encodedBodySize')), 0);
    });
    return (await bytes.jsonValue()) / 1e6;
  });

const benches: Bench[] = [
  { name: 'megabytes of scripts before the first screen', limit: 0.7, run: startScriptMegabytes },
  { name: 'megabytes until a shared chat stands', limit: 0.95, run: sharedChatMegabytes },
];
export default benches;
