/*
 * Imports chat exports made by chatExport and checks what the page tells about them, what can be
 * done with the chats afterwards, and that an import outlives the page. pick() hands over a file
 * from memory, and the tests then wait for the counts and for the end of the import. The tests
 * share one app but use different accounts, so their imports don't mix.
 */
import { chatExport } from '@service/testing/chatExport';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { untilDone } from './untilDone';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/**
 * Names match in part here, so several buttons may fit; the last one is taken.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last();

async function pick(page: Page, name: string, buffer: Buffer) {
  // The wait has to begin before the click, or the chooser could open unnoticed.
  const chooser = page.waitForEvent('filechooser');
  await button(page, /^Choose export file/).click();
  await (await chooser).setFiles({ name, mimeType: 'application/zip', buffer });
}

test('a file that is no export says why; the chats of one that is are there to go on with', async () => {
  const page = await app.open('/import-history', { account: 'cleo@example.com' });
  // Four bytes are too few for any zip archive, whatever the name says.
  await pick(page, 'photo.zip', Buffer.of(0x89, 0x50, 0x4e, 0x47));
  await page.getByText('This file could not be read').waitFor();
  const asked: string[] = [];
  // Collects addresses from here on, both to find the chat's id and to show that its picture was
  // never fetched.
  page.on('request', (request) => asked.push(request.url()));
  const chats = {
    'Red sails': ['Which sail?', 'The red one. ![](https://elsewhere.example/sail.png)'],
    Figs: ['When are they ripe?', 'In August.'],
  };
  // The answer to the start of the import is lost, which stops neither the import nor the page.
  await app.dev('fail', { path: '/history-imports/*', method: 'POST', drop: 1 });
  await pick(page, 'export.zip', chatExport(chats));
  // Two chats of two messages each make four.
  await page.getByText('2 conversations · 4 messages').waitFor();
  await page.getByText('Imported 2 conversations').waitFor();

  await button(page, 'Go to chats').click();
  await button(page, /^Red sails/).click();
  await page.getByText('The red one.').waitFor();
  await page.getByLabel('Ask or build anything…').fill('And the other one?');
  await button(page, 'Send').click();
  // nth(1) is the second place with this text, so the sent message alone isn't enough.
  await page.getByText('And the other one?').nth(1).waitFor();

  // Addresses without a chat's id give undefined, which findLast passes over, so the id is that of
  // the chat used last.
  const chat = asked
    .map((address) => /conversations\/([\w-]+)\/messages/.exec(address)?.[1])
    .findLast(Boolean);
  const link = await page.evaluate(async (id) => {
    const headers = { Authorization: `Bearer ${localStorage.getItem('duriv.session.access')}` };
    const answer = await fetch(`/api/conversations/${id}/share`, { method: 'POST', headers, body: '{}' });
    return (await answer.json()).url;
  }, chat);
  await page.goto(link);
  await page.getByText(/^Imported chat · /).waitFor();
  await page.getByText('The red one.').waitFor();
  // Stands at the end so that it covers both the chat and its shared page.
  expect(asked.filter((address) => address.includes('elsewhere'))).toEqual([]);
});

test('an export that takes long to read shows what is in it, and waits for a tap, also of who has left the page', async () => {
  const page = await app.open('/import-history', { account: 'ben@example.com' });
  await pick(page, 'first.zip', chatExport({ Figs: ['When are they ripe?', 'In August.'] }, 2_000_000));
  await page.getByText('1 conversation · 2 messages').waitFor();
  // Unlike the smaller export above, this one goes on only after a tap.
  await button(page, 'Import conversations').click();
  await page.getByText(/^Imported 1/).waitFor();
  await page.goto(`${app.service.international}/usage/storage`);
  const openPage = () => button(page, /^first.zip/).click();
  await openPage();
  await pick(page, 'second.zip', chatExport({ Plums: ['And these?', 'In July.'] }, 2_000_000));
  await page.getByText('ChatGPT · second.zip').waitFor();
  await button(page, 'Back').click();
  // On a slow disk it takes a moment until the import is stored.
  await untilDone(page, 3000);
  // Drops all that the page held in memory, so the waiting import has to come from what was
  // stored.
  await page.reload();
  // Opened by the first file's entry again, the page must offer the second import.
  await openPage();
  await button(page, 'Import conversations').click();
  await page.getByText(/^Imported 1/).waitFor();
});
