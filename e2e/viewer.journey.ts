import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const SAMPLES = '/chat/c0000000-0000-4000-8000-000000000004';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const viewer = (page: Page) => page.getByRole('dialog');

const widths = (page: Page) =>
  viewer(page)
    .locator('img')
    .evaluateAll((pictures) =>
      pictures
        .filter((one) => one instanceof HTMLImageElement && one.naturalWidth > 0)
        .map((one) => one.getBoundingClientRect())
        .filter(({ left, right }) => right > 1 && left < innerWidth - 1)
        .map(({ width }) => Math.round(width)),
    );
async function showsPicture(page: Page, width: number) {
  while (!(await widths(page)).includes(width)) await page.waitForTimeout(50);
}

async function askForFiles(page: Page) {
  await page.getByLabel('Ask or build anything…').fill('demo files');
  await button(page, 'Send').click();
  await page.getByRole('link', { name: 'expired.pdf' }).waitFor();
  await button(page, 'Stop').waitFor({ state: 'detached' });
}

test('the pictures and videos of a chat are one gallery, which leads back to their messages', async () => {
  const page = await app.open(SAMPLES);
  await button(page, /^Play video/)
    .first()
    .click();
  await viewer(page).getByText('2 / 3').waitFor();
  // The gallery ignores keys until it is laid out.
  while (!(await viewer(page).getByText('1 / 3').isVisible())) {
    await page.keyboard.press('ArrowLeft');
    await page.waitForTimeout(300);
  }
  await showsPicture(page, 390);

  await page.mouse.dblclick(200, 420);
  await showsPicture(page, 975);
  await page.keyboard.press('ArrowRight');
  await page.mouse.dblclick(200, 420);
  await showsPicture(page, 390);
  await viewer(page).getByText('1 / 3').waitFor();

  for (const _ of ['past the video', 'to the last picture']) await page.keyboard.press('ArrowRight');
  await viewer(page).getByText('3 / 3').waitFor();
  await viewer(page).getByText('This file was deleted').waitFor();
  await button(page, 'Save to Photos').waitFor({ state: 'detached' });
  await button(page, 'Show in chat').click();
  await viewer(page).waitFor({ state: 'detached' });
  await page.getByText('And this one?').waitFor();
});

test('behind a drawing that one can see through lies a ground on which black and white lines show', async () => {
  const page = await app.open('/');
  const clear = sharp({ create: { width: 300, height: 200, channels: 4, background: '#0000' } });
  await button(page, 'Add attachment').click();
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Files').click();
  await (await chooser).setFiles({
    name: 'plan.png',
    mimeType: 'image/png',
    buffer: await clear.png().toBuffer(),
  });
  await button(page, 'Remove plan.png').waitFor();
  await button(page, 'Send').click();
  await button(page, 'plan.png').click();
  const greyAt = async (x: number, y: number) => {
    const point = await page.screenshot({ clip: { x, y, width: 1, height: 1 } });
    return (await sharp(point).greyscale().raw().toBuffer())[0];
  };
  await becomes(async () => [await greyAt(195, 422), await greyAt(195, 200)], [166, 0]);
});

test('a file that is gone says so; a picture without a connection shows when it is back', async () => {
  const page = await app.open('/');
  await askForFiles(page);
  await page.getByRole('link', { name: 'expired.pdf' }).click();
  await viewer(page).getByText('File expired').waitFor();
  await page.keyboard.press('Escape');
  await viewer(page).waitFor({ state: 'detached' });

  await app.unplug();
  await page.getByRole('link', { name: 'panorama.jpg' }).click();
  await viewer(page).getByText('Couldn’t preview this file').waitFor();
  await app.plugIn();
  await showsPicture(page, 390);
});

test('of a file that another device has deleted only one notice speaks', async () => {
  const page = await app.open('/files');
  const file = button(page, /^Heron sightings/);
  await file.waitFor();
  await app.dev('fail', { path: '/knowledge-base/*', method: 'GET', times: 100, status: 404 });
  await file.click();
  await viewer(page).getByText('This file was deleted').waitFor();
  await app.dev('calm');
  expect(await viewer(page).getByRole('button').allTextContents()).toHaveLength(1);
});

test('an older version of a file shows, and becomes the newest', async () => {
  const page = await app.open('/');
  await askForFiles(page);
  await button(page, /^notes.*Document/).click();
  await viewer(page).getByText('The key hangs in the office.').waitFor();

  const versions = (label: RegExp) => button(page, label).click();
  await versions(/^Version history: Version 3/);
  await page.getByText('Version 1', { exact: true }).click();
  await viewer(page).getByText('Measure the sail twice').waitFor();
  await versions(/^Version history: Version 1 · Older version/);
  // The version is restored, but the answer is lost.
  await app.dev('fail', { path: '/knowledge-base/revisions/restore', method: 'POST', drop: 1 });
  await page.getByText('Restore version 1').click();
  await button(page, 'Version history: Version 4').waitFor();
  await viewer(page).getByText('Measure the sail twice').waitFor();
  await page.goBack();
  await viewer(page).waitFor({ state: 'detached' });
  await button(page, /^notes.*Document/).click();
  await viewer(page).getByText('Measure the sail twice').waitFor();
});

test('a member of a chat opens the file that a reply to its owner shows', async () => {
  const chat = '/chat/c0000000-0000-4000-8000-000000000006';
  await askForFiles(await app.open(chat));
  const ben = await app.open(chat, { account: 'ben@example.com' });
  await button(ben, /^notes.*Document/).click();
  await viewer(ben)
    .getByText(/The key hangs in the office|Measure the sail twice/)
    .waitFor();
});
