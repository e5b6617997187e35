import { existsSync } from 'node:fs';
import { symlink } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { type Browser, type BrowserServer, chromium } from 'playwright-core';

const INSTALLED = ['/usr/bin/chromium', '/usr/bin/chromium-browser', '/usr/bin/google-chrome'];

/** A browser found on the machine goes first; else the one that comes with the packages. */
async function findBrowser(): Promise<string> {
  const found = [process.env.CHROMIUM_PATH, ...INSTALLED].find((path) => path && existsSync(path));
  if (found) return found;
  // The packaged browser then brings the system libraries that it needs, too.
  process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x';
  const { default: packaged } = await import('@sparticuz/chromium');
  const path = await packaged.executablePath();
  // It looks for fonts only beside itself, and brings none for Chinese.
  await symlink('/usr/share/fonts', join(dirname(path), 'fonts', 'machine')).catch(() => {});
  return path;
}

/** Its microphone is always allowed, and hears a beep every second. */
const MICROPHONE = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];

const options = async () => ({
  executablePath: await findBrowser(),
  args: ['--no-sandbox', ...MICROPHONE],
});

export const openBrowser = async (): Promise<Browser> => chromium.launch(await options());

/** One that other processes use too, by its address. */
export const shareBrowser = async (): Promise<BrowserServer> => chromium.launchServer(await options());
