import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp, TABLET, type Visit } from './app';
import { findingsOf } from './findings';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last();
const LIGHT: Visit = { scheme: 'light' };
const DARK: Visit = { scheme: 'dark' };
const SAMPLES = `/chat/${SEEDED_CHATS.samples}`;

test.each<[screen: string, path: string, presses: (string | RegExp)[], shown: string, visit: Visit]>([
  ['the sign-in', '/login', [], 'Get code', { account: null }],
  ['a new chat beside the sidebar', '/', [], 'Welcome back, Anna', { size: TABLET }],
  ['the drawer', '/', ['Menu'], 'Files & creations', DARK],
  ['what can be attached', '/', ['Add attachment'], 'Photos', LIGHT],
  ['the skills to choose from', '/', [/^Skills/], 'Slides', DARK],
  ['a chat with a row of every kind', SAMPLES, [], 'Lisbon has seven hills.', LIGHT],
  ['messages that are picked', SAMPLES, ['Share'], '2 selected', DARK],
  ['a menu', SAMPLES, ['More'], 'Rename', LIGHT],
  ['the viewer', SAMPLES, [/^Play video/], '2 / 3', DARK],
  ['the computer', '/computer', [], 'View screen', LIGHT],
  ['the settings', '/settings', [], 'Language', DARK],
  ['a choice of a setting', '/settings', [/^Appearance/], 'Light', LIGHT],
  ['a form that failed', '/gallery', ['Forms', 'failed'], 'Close', DARK],
  ['a question before a deletion', '/gallery', ['Sheets', 'delete'], 'Cancel', LIGHT],
])('%s can be used without looking', async (_, path, presses, shown, visit) => {
  const page = await app.open(path, visit);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  for (const name of presses) await button(page, name).click();
  await page.getByText(shown, { exact: true }).last().waitFor();
  expect(await findingsOf(page)).toEqual([]);
  await page.context().close();
});
