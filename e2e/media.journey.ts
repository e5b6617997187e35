/*
 * Plays a video whose first source fails, and opens and deletes files from a chat's list. The two
 * tests use different chats of one app, so the deleted file and the failing download don't meet.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const SAMPLES = 'c0000000-0000-4000-8000-000000000004';
const WITH_FILES = 'c0000000-0000-4000-8000-000000000003';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
/** The sound is short: on a busy machine it may be over, which counts, too. */
const playsFrom = (page: Page, seconds: number) =>
  page.waitForFunction((from) => {
    const { played } = document.querySelector('video') ?? {};
    return played?.length && played.end(played.length - 1) > from;
  }, seconds);

test('a video plays from its second source when the first one fails, and seeks', async () => {
  const page = await app.open(`/chat/${SAMPLES}`);
  const play = button(page, /^Play video/).first();
  await play.getByText('0:04').waitFor();
  // Set only after the video's length has shown, so the failure meets the playing, not the
  // preview.
  await app.dev('fail', { path: `/sandbox/${SAMPLES}/files/download`, status: 503 });
  await play.click();
  await playsFrom(page, 0);
  await page.evaluate(() => {
    const video = document.querySelector('video');
    if (video) video.currentTime = 2;
  });
  await playsFrom(page, 2);
});

test('a file of a chat opens from its list, and leaves it when it is deleted', async () => {
  const page = await app.open(`/chat/${WITH_FILES}`);
  const openFiles = async () => {
    await button(page, 'More').first().click();
    await page.getByRole('menuitem', { name: 'Files' }).or(button(page, 'Files')).click();
  };
  await openFiles();
  await button(page, /^notes Document/).click();
  await page.getByText('The key hangs in the office.').waitFor();
  await button(page, 'Close').click();

  await openFiles();
  const sales = button(page, /^sales Spreadsheet/);
  // Held for 600 ms, the press opens the menu instead of the file.
  await sales.click({ delay: 600 });
  await page.getByText('Delete', { exact: true }).click();
  await button(page, 'Delete').click();
  await sales.waitFor({ state: 'detached' });
  // Another file must still be there, so an emptied list doesn't pass.
  await button(page, /^garden Image/).waitFor();
});
