/*
 * Goes through replies that build something: a report to download, an app that is stopped halfway,
 * and a change to an app. All tests share one running app, but each opens its own page, sends a
 * demo prompt through ask and waits for the labels that show how far the build has come.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

async function ask(page: Page, text: string) {
  await page.getByLabel('Ask or build anything…').fill(text);
  await button(page, 'Send').click();
}

test('a file that is built for a reply can be downloaded, also after a reload', async () => {
  const page = await app.open('/');
  await ask(page, 'demo build file');
  await button(page, 'Harbour report Generating…').waitFor();
  await button(page, /^report\.pdf|Document · PDF/).waitFor();
  for (let time = 0; time < 2; time += 1) {
    // The wait for the download begins before the click, because a download that starts earlier
    // than its listener would be missed.
    const [download] = await Promise.all([page.waitForEvent('download'), button(page, 'Download').click()]);
    expect(download.suggestedFilename()).toBe('report.pdf');
    expect(download.url()).not.toContain('token=');
    // Only the first round, with time 0, reloads, so the second download comes from the restored
    // chat.
    if (!time) await page.reload();
  }
  await button(page, 'Credits used').last().click();
  await page.getByText('File creation').waitFor();
});

test('an app that is being built stops when it is told to, and stays so', async () => {
  const page = await app.open('/');
  await ask(page, 'demo build app');
  await button(page, 'Tides today Writing code').waitFor();
  // While a reply is written, the composer has a Stop button, too.
  await button(page, /^Stop$/)
    .first()
    .click();
  await page.getByText('Stopped', { exact: true }).waitFor();
  await page.reload();
  await page.getByText('Stopped', { exact: true }).waitFor();
  // A count does not wait, so it is read only after "Stopped" has appeared again.
  expect(await button(page, /^Stop$/).count()).toBe(0);
});

test('a change of an app leads to it as soon as it is done', async () => {
  const page = await app.open('/');
  await ask(page, 'demo build change');
  await button(page, 'Tide table App · Updated').click();
  await page.waitForURL(/\/app-run\?/);
});
