/*
 * Drives the settings in a browser: appearance and language, signing out, consent to AI services,
 * the privacy policy, and the consent that the `cnstore` build asks for first. The app is started
 * once for the file, so what a test changes on the server is there for the next ones; the tests
 * that change something of an account therefore use different ones. Failures are arranged with
 * `app.dev` just before the step that has to meet them.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/**
 * A string matches part of a name and ignores case. Of several matches the last in the document is
 * clicked, which picks the button of a question over the one that opened it.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click();
const choose = (page: Page, name: string) => page.getByRole('radio', { name }).click();

test('language and appearance change at once, and hold over a restart', async () => {
  const page = await app.open('/settings', { account: 'ben@example.com' });
  const isDark = () => page.waitForFunction(() => document.documentElement.style.colorScheme === 'dark');

  await press(page, /^Appearance/);
  await choose(page, 'Dark');
  await isDark();
  await press(page, /^Language/);
  await choose(page, '简体中文');
  // The name of the row holds its label and its value, so one wait covers both the translation and
  // the choice.
  await page.getByRole('button', { name: '语言 简体中文' }).waitFor();

  await page.reload();
  await page.getByRole('button', { name: '外观 深色' }).waitFor();
  await isDark();

  // The right colours are there before the first script.
  await page.route('**/*.js', (route) => route.abort());
  // The pattern stops files that end in `.js`, while styles and what stands in the HTML itself
  // still work. `evaluate` doesn't depend on the page's own scripts.
  await page.reload();
  expect(await page.evaluate(() => getComputedStyle(document.body).backgroundColor)).toBe('rgb(33, 33, 33)');
});

test('a chat that stays open below follows a change of language', async () => {
  const page = await app.open(`/chat/${SEEDED_CHATS.samples}`);
  await page.getByText('The reply was interrupted.').last().waitFor();
  await press(page, 'Menu');
  await press(page, /Settings$/);
  await press(page, /^Language/);
  await choose(page, '日本語');
  await page.goBack();
  await page.getByText('返信が中断されました。').last().waitFor();
  await page.getByPlaceholder('質問や作りたいものを入力…').waitFor();
  // `count` doesn't wait. The Japanese texts have to be there first, or the English ones could be
  // counted before the change.
  expect(await page.getByText(/interrupted|^Worked for/).count()).toBe(0);
});

test('the account page lies behind the profile, and signing out leads to the sign-in', async () => {
  const page = await app.open('/settings', { account: 'cleo@example.com' });
  await press(page, 'Account');
  await press(page, 'Sign out');
  await press(page, 'Sign out');
  await page.getByRole('button', { name: 'Get code' }).waitFor();
  // Loading a page of the account anew shows that the session is gone from storage too, not just
  // from the running app.
  await page.goto(`${app.service.international}/settings`);
  await page.getByRole('button', { name: 'Get code' }).waitFor();
});

test('the consent to AI services is withdrawn and given again', async () => {
  // The state couldn't be read at first: the row tries again by itself.
  await app.dev('fail', { path: '/me/ai-data-consent', method: 'GET', status: 500 });
  const page = await app.open('/settings', { account: 'dora@example.com' });
  await press(page, 'Privacy & Terms');
  // The state follows the label directly, so 'Allowed' doesn't match "AI Data Sharing Not
  // allowed", although case is ignored.
  const row = (state: string) => page.getByRole('button', { name: `AI Data Sharing ${state}` });

  await row('Allowed').click();
  await app.dev('fail', { path: '/me/ai-data-consent', method: 'PUT', times: 1, status: 500 });
  await press(page, 'Withdraw consent');
  await page.getByText("Couldn't save this setting").waitFor();
  // After the failed save the row must still say Allowed: a change that the server refused isn't
  // shown as made.
  await row('Allowed').click();
  await press(page, 'Withdraw consent');
  await page.getByText('AI data sharing consent withdrawn').waitFor();
  await row('Not allowed').click();
  // The question is longer than a small screen, yet the error appears beside the button.
  await page.setViewportSize({ width: 360, height: 640 });
  await app.dev('fail', { path: '/me/ai-data-consent', method: 'PUT', status: 500 });
  await press(page, 'Agree');
  // An alert that isn't visible has no box and counts as y = 1000, which is below the 640 pixels
  // of the screen.
  await becomes(async () => ((await page.getByRole('alert').boundingBox())?.y ?? 1000) < 640, true);
  await press(page, 'Agree');
  await row('Allowed').waitFor();
});

test('the privacy policy is dark where the app is', async () => {
  const page = await app.open('/legal?doc=privacy', { scheme: 'dark' });
  const heading = page.frameLocator('iframe').getByRole('heading', { name: 'Privacy Policy' });
  // Runs in the document of the heading, so it reads the ground of the iframe and not that of the
  // app around it.
  const groundOf = () => getComputedStyle(document.documentElement).backgroundColor;
  expect(await heading.evaluate(groundOf)).toBe('rgb(33, 33, 33)');
});

test('a build for the mainland store asks nobody anything before the user has agreed', async () => {
  const page = await app.open('/settings', { account: 'emil@example.com' });
  // Takes effect from the next load on, before the page's own scripts. Whatever the page assigns
  // is kept except for the channel: `{ a: 1, buildChannel: 'x' }` reads back as `{ a: 1,
  // buildChannel: 'cnstore' }`.
  await page.context().addInitScript(() => {
    let settings = {};
    Object.defineProperty(globalThis, 'durivSettings', {
      get: () => ({ ...settings, buildChannel: 'cnstore' }),
      set: (given) => {
        settings = given;
      },
    });
  });
  const calls: string[] = [];
  page.on('request', (request) => /\/(app-)?api\//.test(request.url()) && calls.push(request.url()));

  // What the page before the reload still asks doesn't count.
  page.on('response', (answer) => {
    const isPage = answer.request().isNavigationRequest() && answer.frame() === page.mainFrame();
    // The old page can send requests until the new document takes its place, so the list is
    // emptied at that moment and not at the response. `splice` empties the same array that the
    // listener fills.
    if (isPage) page.once('framenavigated', () => calls.splice(0));
  });
  await page.reload();
  await page.getByText('Your privacy').waitFor();
  await press(page, /^Agree/);
  await page.getByText('Tick the box').waitFor();
  await page.getByRole('checkbox').click();
  await press(page, 'Disagree');
  await press(page, 'Read again');
  await page.getByRole('checkbox', { checked: true }).waitFor();
  expect(calls).toEqual([]);

  await press(page, /^Agree/);
  await press(page, 'Privacy & Terms');
  // The counterpart to the empty list above: it shows that the pattern does catch the app's
  // requests once the user has agreed.
  expect(calls).not.toEqual([]);
  await page.reload();
  await press(page, 'Withdraw privacy consent');
  await press(page, 'Withdraw and quit');
  await page.getByText('Your privacy').waitFor();
  await page.getByRole('checkbox').click();
  await press(page, /^Agree/);
  // The account was signed in before, so the sign-in form shows that withdrawing the consent ended
  // the session as well.
  await page.getByRole('button', { name: 'Get code' }).waitFor();
});
