import type { Page } from 'playwright-core';
import { type RunningApp, runApp, TABLET } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 600 }));
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Types a message into a new chat and sends it. */
async function ask(page: Page, text: string) {
  await page.getByLabel('Ask or build anything…').fill(text);
  await button(page, 'Send').click();
  await button(page, 'Stop reply').waitFor();
}

/** The reply is over, and stands there once. */
async function settled(page: Page, words: string) {
  await button(page, 'Send').waitFor();
  await page.getByText(words).waitFor();
  expect(await page.getByText(words).count()).toBe(1);
}

test('a message gets its reply, and both are there after a reload', async () => {
  const page = await app.open('/');
  await ask(page, 'Boats, please');
  await settled(page, 'This machine has no model of its own');
  expect(await page.getByLabel('Ask or build anything…').inputValue()).toBe('');
  await page.reload();
  await settled(page, 'This machine has no model of its own');
  // The title, the message, and its quote in the reply.
  expect(await page.getByText('Boats, please', { exact: true }).count()).toBe(3);
});

test('a reload in the middle of a reply goes on with it, and a second window sees the same', async () => {
  const page = await app.open('/', { size: TABLET });
  await ask(page, 'demo slow');
  await page.getByText('One more line, slowly.').nth(1).waitFor();
  await page.reload();
  await button(page, 'Stop reply').waitFor();
  await page.getByText('One more line, slowly.').nth(3).waitFor();
  expect(await page.getByText('Taking my time').count()).toBeLessThan(2);

  const other = await app.open(new URL(page.url()).pathname + new URL(page.url()).search);
  await other.getByText('One more line, slowly.').nth(3).waitFor();
  await button(page, 'Stop reply').click();
  for (const window of [page, other]) await settled(window, 'The reply was interrupted.');
});

test('words selected in a reply are quoted with the next message', async () => {
  const page = await app.open('/');
  await ask(page, 'Boats');
  await settled(page, 'This machine has no model of its own');
  await page.getByText('This machine has no model of its own').dblclick({ position: { x: 10, y: 10 } });
  await button(page, 'Ask QEL AI').click();
  await page.keyboard.type('Which one?');
  await button(page, 'Send').click();
  await button(page, 'Stop reply').waitFor();
  await button(page, 'Send').waitFor();
  await button(page, 'This').waitFor();
});
