import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { symlink } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';

const { CHROMIUM_PATH, CHROMIUM_FLAG } = process.env;
const INSTALLED = ['/usr/bin/chromium', '/usr/bin/chromium-browser', '/usr/bin/google-chrome'];

const installedBrowser = () => INSTALLED.find((path) => existsSync(path));

export async function packagedBrowser(): Promise<string | undefined> {
  if (process.platform !== 'linux' || process.arch !== 'x64') return undefined;
  // With this variable the packaged browser unpacks its system libraries, too.
  process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x';
  const { default: packaged } = await import('@sparticuz/chromium');
  const path = await packaged.executablePath();
  // The packaged browser looks for fonts only in its own folder, and brings none for Chinese.
  await symlink('/usr/share/fonts', join(dirname(path), 'fonts', 'machine')).catch(() => {});
  return spawnSync(path, ['--version']).status === 0 ? path : undefined;
}

/** Allows the microphone without a question, and feeds it a beep every second. */
const MICROPHONE = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];

const optionsFor = (executablePath: string | undefined) => {
  if (!executablePath) throw new Error('No browser was found: CHROMIUM_PATH can say where one is.');
  return { executablePath, args: ['--no-sandbox', ...MICROPHONE, ...(CHROMIUM_FLAG ? [CHROMIUM_FLAG] : [])] };
};

export const openBrowser = async (): Promise<Browser> =>
  chromium.launch(optionsFor(CHROMIUM_PATH ?? installedBrowser() ?? (await packagedBrowser())));
