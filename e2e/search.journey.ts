import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const comesIntoView = async (page: Page, text: RegExp) =>
  page.waitForFunction(
    (message) => {
      const { top, bottom } = message?.getBoundingClientRect() ?? { top: -1, bottom: 0 };
      return top > 0 && bottom < innerHeight;
    },
    await page.getByText(text).filter({ visible: true }).first().elementHandle(),
  );

test('a message far back is found, its chat opens there, and the way back leads to the same hits', async () => {
  const page = await app.open('/');
  await page.getByRole('button', { name: 'Menu' }).first().click();
  await page.getByRole('button', { name: 'Search' }).first().click();
  await page.getByText('Search chats, projects, files, skills and friends').waitFor();
  await page.getByPlaceholder('Search').and(page.locator(':focus')).click();
  await page.keyboard.type('heron');
  await page.getByRole('tab', { name: 'Chats' }).click();
  await page.getByRole('button', { name: 'Show 2 more' }).click();
  await page.getByRole('button', { name: 'Show less' }).waitFor();

  await page.getByRole('button', { name: /Had the grey heron left you a fish/ }).click();
  await page.waitForURL(/search-chat/);
  await comesIntoView(page, /^Number 120: butter and salt/);

  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Show less' }).waitFor();
  expect(await page.getByPlaceholder('Search').inputValue()).toBe('heron');
  expect(await page.getByRole('tab', { selected: true }).innerText()).toBe('Chats');
});

test('a friend is found by the address, and the room with her is made', async () => {
  const page = await app.open('/search');
  await app.dev('fail', { path: '/rooms/dm', status: 500 });
  await page.getByPlaceholder('Search').fill('heron@');
  const friend = page.getByRole('button', { name: 'Ana $& <b>{{count}}</b> {n}' });
  await friend.click();
  await page.getByText('Something went wrong').waitFor();
  await friend.click();
  await page.waitForURL(/search-room/);
  await page.getByRole('heading', { name: 'Ana $& <b>{{count}}</b> {n}' }).waitFor();
});

test('what was written since the same words were looked for is found', async () => {
  const page = await app.open('/search');
  const field = page.getByPlaceholder('Search');
  await field.fill('quetzal');
  await page.getByText('No matches').waitFor();
  await field.fill('');
  await page.getByText('Search chats, projects, files, skills and friends').waitFor();
  await app.dev('say', { conversation: SEEDED_CHATS.main, text: 'Where do quetzals nest?' });
  await field.fill('quetzal');
  await page
    .getByRole('button', { name: /Where do quetzals nest/ })
    .first()
    .waitFor();
});
