import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { SEEDED_ROUTINES } from '@service/routines/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 20_000 }));
afterAll(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const field = (page: Page, name: string | RegExp) => page.getByRole('textbox', { name });

test('a routine made by hand runs, and its result is one tap away', async () => {
  const page = await app.open('/today-tasks');
  await button(page, 'New scheduled task').click();
  await button(page, 'Create manually').click();
  await field(page, 'Name').fill('High tide');
  await field(page, 'Instructions').fill('When is it?');
  await button(page, 'Cancel').click();
  await button(page, 'Cancel').last().click();
  await page.reload();
  await button(page, 'New scheduled task').click();
  await button(page, 'Create manually').click();
  await button(page, 'Create').click();
  await button(page, /^High tide/).click();
  await button(page, 'Run now').click();
  await page.getByText('View progress').click();
  await button(page, /^Stop/).waitFor();
  await page.getByText('Done as you asked: When is it?').waitFor();
  await button(page, 'High tide').click();
  await page.getByText('View result').click();
  // The chat is in the navigation stack twice.
  await page.getByText('Done as you asked: When is it?').last().waitFor();
});

test('a chat that opens at its newest result counts as read to the end, and sends no notifications', async () => {
  const page = await app.open(`/assistant?id=${SEEDED_CHATS.routine}&focusRun=run-news`);
  await page.getByText('Three things happened while you slept.').waitFor();
  const watched = async () => {
    const { views } = await (await fetch(`${app.service.international}/dev/push`)).json();
    return views.map(({ conversationId }: { conversationId: string }) => conversationId).join();
  };
  await becomes(watched, SEEDED_CHATS.routine);
});

test('only what was changed here is saved: another device may have changed the rest', async () => {
  const page = await app.open(`/today-tasks?taskId=${SEEDED_ROUTINES.news}`);
  await button(page, 'Edit scheduled task').click();
  await field(page, 'Instructions').fill('Only the good news.');
  await app.dev('routine', {
    id: SEEDED_ROUTINES.news,
    title: 'News at seven',
    schedule: { kind: 'recurring', every: 'day', interval: 1, time: '07:00' },
  });
  await page.waitForFunction(() =>
    [...document.querySelectorAll('textarea')].some(({ value }) => value === 'News at seven'),
  );
  await app.dev('fail', { path: '/today/schedules/*', method: 'PATCH', times: 2, status: 500 });
  await button(page, 'Done').click();
  await page.getByText("Couldn't save. Try again.").waitFor();
  // "Done" sends the change again.
  await button(page, 'Edit scheduled task').click();
  await button(page, 'Done').click();
  await page.getByText("Couldn't save. Try again.").waitFor({ state: 'detached' });
  await page.reload();
  await page.getByText('Only the good news.').waitFor();
  await button(page, /^Time Daily 07:00/).waitFor();
  await page.getByRole('heading', { name: 'News at seven' }).waitFor();
});

test('instructions that another device has saved meanwhile stay beside those that are written here', async () => {
  const path = `/today-tasks?taskId=${SEEDED_ROUTINES.news}`;
  const [phone, tablet] = [await app.open(path), await app.open(path)];
  await button(phone, 'Edit scheduled task').click();
  await field(phone, 'Instructions').fill('Only from the coast.');
  await button(tablet, 'Edit scheduled task').click();
  await field(tablet, 'Instructions').fill('Three lines at most.');
  await button(tablet, 'Done').click();
  await tablet.getByText('Three lines at most.').waitFor();
  await button(phone, 'Done').click();
  await phone.getByText('The instructions were changed on another device').waitFor();
  await phone.getByText(/^Only from the coast.\s+Three lines at most.$/).waitFor();
});

test('what is written about a routine outlives its deletion on another device', async () => {
  const page = await app.open(`/today-tasks?taskId=${SEEDED_ROUTINES.stretch}`);
  const other = await app.open(`/today-tasks?taskId=${SEEDED_ROUTINES.stretch}`);
  await button(page, 'Edit scheduled task').click();
  await field(page, 'Instructions').fill('Only the shoulders.');
  await button(other, 'More actions').click();
  await button(other, 'Delete').click();
  await button(other, 'Delete').last().click();
  await button(page, /^Time to stretch/).waitFor({ state: 'detached' });
  expect(await field(page, 'Instructions').inputValue()).toBe('Only the shoulders.');
});

test('a routine asked for in a chat stands below the reply, also after a reload', async () => {
  const page = await app.open('/today-tasks');
  await button(page, 'New scheduled task').click();
  await button(page, 'Create in chat').click();
  const composer = page.getByLabel('Ask or build anything…');
  // The first placeholder is selected, so that typing replaces it.
  await page.waitForFunction(() => getSelection()?.toString() === 'interval');
  await page.keyboard.type('morning');
  expect(await composer.inputValue()).toBe('Create a scheduled task: every 【morning】, do 【task】');
  await composer.fill('Create a scheduled task: every 【morning】, do 【Feed the cat】');
  await button(page, 'Send').click();
  const card = button(page, /^Feed the cat Daily 09:00/);
  await card.waitFor();
  await page.reload();
  await card.click();
  await page.getByText('No history yet').waitFor();
  await button(page, 'Close').click();
  await page.reload();
  await card.click();
  await page.getByText('No history yet').waitFor();
  // After a reload, Back leads to the list.
  await page.goto(`${app.service.international}/today-tasks`);
  await button(page, 'Back').first().click();
  await page.getByRole('tab', { name: 'Scheduled', selected: true }).waitFor();
});
