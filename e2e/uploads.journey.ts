/*
 * Runs the app's own form upload inside a real page and checks its progress and its abort. The
 * TypeScript source is compiled here, loaded in the page as a module and kept as a global, which
 * the later calls rely on, so the page must not be reloaded in between.
 */
import { transformFileSync } from '@babel/core';
import type * as FormTransfer from '../src/platform/files/formTransfer';
import { type RunningApp, runApp } from './app';

declare global {
  var transfer: typeof FormTransfer;
}

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const MEGABYTE = 1024 * 1024;

test('a large file leaves the browser with progress, or stop at once', async () => {
  const page = await app.open('/');
  await page.getByRole('button', { name: 'Menu' }).waitFor();
  const script = transformFileSync('src/platform/files/formTransfer.ts', {
    configFile: false,
    presets: ['@babel/preset-typescript'],
  })?.code;
  await page.evaluate(async (code) => {
    // Functions passed to "evaluate" cannot see variables of the test, so the module is put where
    // later calls find it.
    globalThis.transfer = await import(URL.createObjectURL(new Blob([code], { type: 'text/javascript' })));
  }, script ?? '');

  // Throttled: on a quick machine an upload ends before its first progress event.
  const line = await page.context().newCDPSession(page);
  // At 100 MB a second, 60 MB take over half a second. The -1 leaves downloads unthrottled.
  await line.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 0,
    downloadThroughput: -1,
    uploadThroughput: 100 * MEGABYTE,
  });
  const upload = (size: number, stopAt: number) =>
    page.evaluate(
      async ([bytes, stop]) => {
        const form = new FormData();
        form.append('files', new Blob([new Uint8Array(bytes)]), 'film.mp4');
        const percents = new Set<number>();
        const source = new AbortController();
        const answer = await transfer
          .sendForm({
            url: '/api/knowledge-base/upload',
            form,
            headers: { Authorization: `Bearer ${localStorage.getItem('duriv.session.access')}` },
            signal: source.signal,
            onProgress(sent, total) {
              percents.add(Math.round((sent / total) * 100));
              // The share sent is at most 1, so a limit of 2 never stops the upload, while 0 stops
              // it at the first progress above nothing.
              if (sent / total > stop) source.abort();
            },
          })
          .catch((error: Error) => ({ status: error.message, body: '' }));
        return { status: answer.status, body: answer.body, percents: [...percents] };
      },
      [size, stopAt] as const,
    );

  const whole = await upload(60 * MEGABYTE, 2);
  expect(whole).toMatchObject({ status: 200, body: expect.stringContaining(`"size":${60 * MEGABYTE}`) });
  // Rounded percents in a set: more than one means that progress was told on the way and not just
  // at the end.
  expect(whole.percents.length).toBeGreaterThan(1);
  expect(whole.percents.at(-1)).toBe(100);

  const stopped = await upload(60 * MEGABYTE, 0);
  expect(stopped.status).toBe('Aborted');
  expect(Math.max(...stopped.percents)).toBeLessThan(100);
});
