/*
 * Covers chats that behave unlike a plain exchange: questions answered in a form, a chat deleted
 * while the user writes, and an incognito chat that must leave no trace. The incognito test
 * searches the browser's storage for a telltale word at each stage, and finally sends an ordinary
 * message to show that the search would find one. All tests share one running app and send through
 * ask.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { storedInBrowser } from './browserTraces';
import { untilDone } from './untilDone';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 2000 }));
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const composer = (page: Page) => page.getByLabel('Ask or build anything…');

async function ask(page: Page, text: string) {
  await composer(page).fill(text);
  await button(page, 'Send').click();
}

test('questions are answered in their place, while a reply waits and after it', async () => {
  const page = await app.open('/');
  await ask(page, 'demo ask');
  await page.getByRole('radio', { name: 'By boat' }).click();
  // A Send button can belong to the questions or to the composer. The first in the document is the
  // one that answers.
  await button(page, 'Send').first().click();
  await page.getByText('Then we go like this: By boat.').waitFor();
  await button(page, 'Questions Info collected').waitFor();

  await button(page, 'New conversation').click();
  await ask(page, 'demo ask later');
  await page.getByRole('radio', { name: 'On foot' }).click();
  await page.getByRole('checkbox', { name: 'Gardens' }).click();
  // The first step takes a radio button and a checkbox; the second question can be answered only
  // after Next.
  await button(page, 'Next').click();
  await page.getByRole('radio', { name: 'At nine' }).click();
  await button(page, 'Send').first().click();
  await page.getByText('This machine has no model of its own').waitFor();
  await button(page, 'Questions Info collected').click();
  // The choice appears with the question and in the reply, but not as a message.
  await page.getByText('At nine').nth(1).waitFor();
  await becomes(() => page.getByText('At nine').count(), 2);
});

test('a chat that is deleted elsewhere closes, and what was being written goes on in a new one', async () => {
  const page = await app.open('/');
  await ask(page, 'Boats');
  await page.getByText('This machine has no model of its own').waitFor();
  await composer(page).fill('And the lighthouse');
  // The id of 36 characters stands either in the path or in the query. The first form fills group
  // 1 and the second group 2, and the other group stays undefined.
  const conversation = /chat\/([\w-]{36})|id=([\w-]{36})/.exec(page.url());
  await app.dev('delete', { conversation: conversation?.[1] ?? conversation?.[2] });
  await page.getByText('Welcome back, Anna').waitFor();
  // The old reply must be gone by the time the greeting shows, since a count does not wait.
  expect(await page.getByText('This machine has no model of its own').count()).toBe(0);
  await becomes(() => composer(page).inputValue(), 'And the lighthouse');
});

test('an incognito chat is gone from the server and the device once it is left', async () => {
  const page = await app.open('/');
  const stored = () => storedInBrowser(page);
  await button(page, 'Start an incognito chat').click();
  // The rare word serves as a marker: wherever it turns up in the storage, something of this chat
  // was kept.
  await composer(page).fill('A zeppelin that nobody knows');
  // By now, drafts of other chats are stored.
  await untilDone(page, 1000);
  expect(await stored()).not.toContain('zeppelin');
  await ask(page, 'Nobody knows about the zeppelin');
  await page.getByText('This machine has no model of its own').waitFor();
  expect(await stored()).not.toContain('zeppelin');
  // The wait is set up before the clicks, because the chooser may open as soon as Files is
  // pressed.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Add attachment').click();
  await button(page, 'Files').click();
  const plan = { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Take the ladder') };
  await (await chooser).setFiles([plan]);
  await ask(page, 'How do I board it?');
  await button(page, 'More').click();
  await page.getByText('Uploaded files').click();
  // The attached file must be readable within the chat, although the chat leaves nothing in the
  // browser's storage.
  await button(page, 'plan.txt').click();
  await page.getByText('Take the ladder').waitFor();
  await button(page, 'Close').click();

  await page.reload();
  // A reload alone does not end the chat: the button to end it is still there, and the storage is
  // searched once more.
  await button(page, 'End incognito chat').waitFor();
  // By now, messages of other chats are stored.
  await untilDone(page, 2500);
  expect(await stored()).not.toContain('zeppelin');
  await button(page, 'End incognito chat').click();
  await page.getByText('Incognito chat deleted').waitFor();
  await page.getByText('Welcome back, Anna').waitFor();
  expect(await stored()).not.toContain('zeppelin');

  // Shows that ordinary chats do store messages.
  await ask(page, 'Everybody knows about the harbour');
  // Storing may lag behind the reply, so the storage is read every 100 ms until the word is in it.
  while (!(await stored()).includes('harbour')) await page.waitForTimeout(100);
});
