import type { Page } from 'playwright-core';
import { type RunningApp, runApp, TABLET } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
  await app.dev('speed', { characters_per_second: 3000 });
});
afterAll(() => app.close());

const KEYS_ENOUGH = 60;
type Role = Parameters<Page['getByRole']>[0];

async function walkTo(page: Page, role: Role, name: string | RegExp, key = 'Tab') {
  const wanted = page.getByRole(role, { name });
  // Before the element exists, Tab could run past its place.
  await wanted.first().waitFor({ state: 'attached' });
  const place = wanted.and(page.locator(':focus'));
  for (let i = 0; i < KEYS_ENOUGH; i += 1) {
    if (await place.count()) return;
    await page.keyboard.press(key);
  }
  throw new Error(`No key leads to ${role} "${name}", but to ${await page.locator(':focus').ariaSnapshot()}`);
}

async function press(page: Page, role: Role, name: string | RegExp, key = 'Tab') {
  await walkTo(page, role, name, key);
  await page.keyboard.press('Enter');
}

/** Waits until the app itself has moved the focus there. */
const standsAt = (page: Page, role: Role, name: string | RegExp) =>
  page.getByRole(role, { name }).and(page.locator(':focus')).waitFor();

/** Waits for a live region that announces the text. */
const hears = (page: Page, text: string) =>
  page.locator('[aria-live], [role="alert"]').getByText(text).last().waitFor({ state: 'attached' });

async function ask(page: Page, text: string) {
  await walkTo(page, 'textbox', 'Ask or build anything…');
  await page.keyboard.type(text);
  await page.keyboard.press('Enter');
  await hears(page, 'Replying');
}

test('somebody who looks at no screen signs in, asks, answers, attaches a file, and deletes the chat', async () => {
  const page = await app.open('/login', { account: null, size: { width: 390, height: 780 } });
  await press(page, 'tab', 'Password Login');
  await walkTo(page, 'textbox', 'Username / phone / email');
  await page.keyboard.type('anna_01');
  await walkTo(page, 'textbox', 'Password');
  await page.keyboard.type('password2');
  await press(page, 'button', 'Sign in');
  await hears(page, 'Incorrect');
  await standsAt(page, 'textbox', 'Password');
  await page.keyboard.press('ControlOrMeta+a');
  await page.keyboard.type('password1');
  await page.keyboard.press('Enter');
  await standsAt(page, 'textbox', 'Ask or build anything…');

  await ask(page, 'demo steps');
  await hears(page, 'Reply finished');
  await press(page, 'button', 'Read 2 files', 'Shift+Tab');
  await page.getByRole('button', { name: 'Read 2 files', expanded: true }).waitFor();

  await ask(page, 'demo ask');
  await hears(page, 'Which way shall we go?');
  await walkTo(page, 'radio', 'By boat', 'Shift+Tab');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Space');
  await press(page, 'button', 'Send');
  await hears(page, 'Reply finished');

  await press(page, 'button', 'Add attachment');
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'button', 'Files');
  await (await chooser).setFiles({
    name: 'tides.txt',
    mimeType: 'text/plain',
    buffer: Buffer.from('High at six'),
  });
  await hears(page, 'Attached: tides.txt');
  await press(page, 'button', /^tides/, 'Shift+Tab');
  await page.getByRole('dialog', { name: 'tides.txt' }).getByText('High at six').waitFor();
  await page.keyboard.press('Escape');
  await standsAt(page, 'button', /^tides/);

  await press(page, 'button', 'More', 'Shift+Tab');
  await press(page, 'button', 'Delete conversation');
  await press(page, 'button', 'Delete');
  await standsAt(page, 'textbox', 'Ask or build anything…');
});

test('keys begin at the heading of a new page, and don’t reach the one that was left', async () => {
  const page = await app.open('/friends', { size: TABLET });
  const ben = page.getByRole('main').getByRole('button', { name: /^Ben/ }).last();
  await ben.focus();
  await page.keyboard.press('Enter');
  await standsAt(page, 'heading', 'Ben');
  await walkTo(page, 'textbox', 'Message…');

  await page.getByRole('button', { name: /Settings$/ }).click();
  await page.getByRole('heading', { name: 'Settings' }).waitFor();
  const left = page.getByText('Awaiting their accept').locator('xpath=ancestor::*[@inert]');
  await left.first().waitFor({ state: 'attached' });
});

test('keys lead past the sidebar, and follow links', async () => {
  const page = await app.open('/settings', { size: TABLET });
  await page.getByRole('button', { name: /^Ben/ }).first().waitFor();
  await press(page, 'link', 'Skip to content');
  await standsAt(page, 'heading', 'Settings');

  const visitor = await app.open('/login', { account: null });
  await press(visitor, 'link', 'Terms of Service');
  await visitor.waitForURL(/legal/);
});
