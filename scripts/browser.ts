import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { symlink } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { type Browser, type BrowserServer, chromium } from 'playwright-core';

const { CHROMIUM_PATH } = process.env;
const INSTALLED = ['/usr/bin/chromium', '/usr/bin/chromium-browser', '/usr/bin/google-chrome'];

const installedBrowser = () => INSTALLED.find((path) => existsSync(path));

async function packagedBrowser(): Promise<string | undefined> {
  if (process.platform !== 'linux' || process.arch !== 'x64') return undefined;
  // It then brings the system libraries that it needs, too.
  process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x';
  const { default: packaged } = await import('@sparticuz/chromium');
  const path = await packaged.executablePath();
  // It looks for fonts only beside itself, and brings none for Chinese.
  await symlink('/usr/share/fonts', join(dirname(path), 'fonts', 'machine')).catch(() => {});
  return spawnSync(path, ['--version']).status === 0 ? path : undefined;
}

/** Its microphone is always allowed, and hears a beep every second. */
const MICROPHONE = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];

const optionsFor = (executablePath: string | undefined) => {
  if (!executablePath) throw new Error('No browser was found: CHROMIUM_PATH can say where one is.');
  return { executablePath, args: ['--no-sandbox', ...MICROPHONE] };
};

export const openBrowser = async (): Promise<Browser> =>
  chromium.launch(optionsFor(CHROMIUM_PATH ?? installedBrowser() ?? (await packagedBrowser())));

/**
 * One that other processes use too, by its address. The packaged one goes first: it has no windows, and so opens pages
 * in a third of the time. `more`: what it is told beside the usual.
 */
export async function shareBrowser(...more: readonly string[]): Promise<BrowserServer> {
  const options = optionsFor(CHROMIUM_PATH ?? (await packagedBrowser()) ?? installedBrowser());
  return chromium.launchServer({ ...options, args: [...options.args, ...more] });
}
