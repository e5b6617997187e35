/*
 * Checks which notice a user sees when a newer Android build is offered or there is news to tell.
 * The tests set releases and news on the service, then open or reload a page to see the outcome.
 * They share one service, so a later test has to undo what an earlier one left on.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/**
 * Offers build 101 unless the caller says otherwise, since the caller's fields are spread last.
 * The address comes from the running app, so this works only after beforeAll.
 */
const offer = (android: object) => {
  const url = `${app.service.international}/downloads/duriv-android.apk`;
  return app.dev('release', { android: { versionCode: 101, version: '1.1.0', url, ...android } });
};
const heading = (page: Page, name: string) => page.getByRole('heading', { name });

test('a build that is too old leads to nothing but its successor, until the server lets it be', async () => {
  await offer({ minVersionCode: 101 });
  const page = await app.open('/usage');
  const wall = heading(page, 'Update to keep using QEL AI');
  await wall.waitFor();
  await page.goBack();
  // Listened for before the click, or a page that opens quickly would be missed.
  const file = page.context().waitForEvent('page');
  await page.getByRole('button', { name: 'Update now' }).click();
  await file;
  await page.getByText('The download started in your browser').waitFor();
  expect(await page.getByRole('textbox').count()).toBe(0);

  await app.dev('release', {});
  await page.reload();
  await page.getByRole('button', { name: 'Menu' }).waitFor();
  // The account's announcements belong to the next test.
  await page.close();
});

test('what is new is told once, and never over the offer of a newer build', async () => {
  await offer({ notes_en: 'New:\n- Faster replies' });
  await app.dev('news', { on: true });
  const page = await app.open();
  const news = heading(page, "What's new in QEL AI");
  const build = heading(page, 'Version 1.1.0 is available');
  await build.or(news).first().waitFor();
  // A sum of 1 means that one of the two notices is there, but not both.
  expect((await build.count()) + (await news.count())).toBe(1);
  // Two notices come in either order, one after the other.
  if (await build.count()) {
    await page.getByText('Faster replies').waitFor();
    await page.getByRole('button', { name: 'Not now' }).click();
    await news.waitFor();
  }
  await page.getByRole('button', { name: 'Clips from a sentence' }).click();
  await page.waitForFunction(() => document.querySelector('textarea')?.value.includes('lighthouse'));

  const seen = page.waitForResponse((answer) => answer.url().endsWith('/whats-new'));
  await page.reload();
  // The news was told before the reload, so the service has none left for this account.
  expect(await (await seen).json()).toMatchObject({ items: [] });
});

test('what is new waits until the questions of a reply are answered', async () => {
  // The test before left the news on, and here it must not come before the questions do.
  await app.dev('news', { on: false });
  const page = await app.open('/assistant', { account: 'ben@example.com' });
  // The introduction to his computer takes the focus from the composer.
  await page.getByRole('button', { name: 'Got it' }).click();
  await page.getByRole('textbox').pressSequentially('demo ask later');
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  await page.getByRole('heading', { name: 'Which way shall we go?' }).waitFor();
  await app.dev('news', { on: true });

  const told = page.waitForResponse((answer) => answer.url().endsWith('/whats-new'));
  await page.reload();
  // From here on the news has reached the page, yet its heading may appear only after the third
  // Skip.
  await told;
  // By keyboard: a fast second click at the same place counts as a double click.
  for (let question = 0; question < 3; question += 1)
    await page.getByRole('button', { name: 'Skip' }).press('Enter');
  await heading(page, "What's new in QEL AI").waitFor();
});
