import { readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import type { Bench } from '../scripts/bench';
import { buildForBrowser, WEB_FOLDER } from '../scripts/webBuild';

/** All that a browser fetches before it draws anything, as it comes over the line. */
async function startScriptMegabytes(): Promise<number> {
  await buildForBrowser();
  const page = readFileSync(join(WEB_FOLDER, 'index.html'), 'utf8');
  const scripts = [...page.matchAll(/<script[^>]* src="([^"]+)"/g)].map(([, address = '']) => address);
  return scripts.reduce((sum, address) => sum + statSync(join(WEB_FOLDER, `${address}.gz`)).size, 0) / 1e6;
}

const benches: Bench[] = [
  { name: 'megabytes of scripts before the first screen', limit: 0.7, run: startScriptMegabytes },
];
export default benches;
