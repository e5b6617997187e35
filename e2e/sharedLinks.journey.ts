import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { SEEDED_ROOMS } from '@service/rooms/state';
import { SEEDED_LINKS } from '@service/sharing/seededLinks';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

const VISITOR = { account: null };
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function signIn(page: Page) {
  await page.getByRole('tab', { name: 'Password' }).click();
  await page.getByRole('textbox').first().fill('cleo@example.com');
  await page.locator('input[type=password]').fill('password1');
  await page.keyboard.press('Enter');
}

test('a file for chosen friends opens once its reader has signed in, and is left at once', async () => {
  const page = await app.open('/legal', VISITOR);
  await page.goto(`${app.service.international}/web/share/${SEEDED_LINKS.file.friends}`);
  await press(page, 'Sign in to view');
  await signIn(page);

  await page.getByText('1 / 2').waitFor();
  await press(page, 'Close');
  await page.getByText('1 / 2').waitFor({ state: 'detached' });
  await page.goBack();
  await page.waitForURL('**/legal');
});

test('a shared picture, which may look like a page of ours, is named as long as it is shown', async () => {
  const page = await app.open(`/web/share/${SEEDED_LINKS.file.photo}`, VISITOR);
  await page.getByRole('heading', { name: 'garden.jpg' }).waitFor();
  await page.getByRole('dialog').getByText('Shared file', { exact: true }).waitFor();
});

test('what others share says so above its title, and no title makes a notice of ours of it', async () => {
  const { chat, file } = SEEDED_LINKS;
  const page = await app.open('/legal', VISITOR);
  for (const [link, ...headings] of [
    [`s/${chat.open}`, 'Shared chat', 'Along the coast'],
    [`s/${chat.likeOurs}`, 'Shared chat'],
    [`share/${file.folder}`, 'Shared folder', 'Summer at the sea'],
    [`share/${file.folderLikeOurs}`, 'Shared folder'],
  ]) {
    await page.goto(`${app.service.international}/web/${link}`);
    await page.getByText(/ · As of | items?$/).waitFor();
    await becomes(() => page.getByRole('heading').allTextContents(), headings);
  }
});

test('who signs in for a link gets there, though the app had to start anew while they looked for a code', async () => {
  const page = await app.open(`/web/s/${SEEDED_LINKS.chat.friends}`, VISITOR);
  await press(page, 'Sign in to view');
  await page.getByRole('tab', { name: 'Password' }).waitFor();
  await page.goto(app.service.international);
  await signIn(page);
  await page.getByText('Thank you!').waitFor();
  await page.goto(app.service.international);
  await page.getByText('Welcome back, Cleo').waitFor();
});

test('one password opens a chat with its files, until its owner takes it back', async () => {
  const page = await app.open(`/web/s/${SEEDED_LINKS.chat.password}`, VISITOR);
  await page.getByLabel('Enter password').fill('lighthouse');
  await press(page, 'Open');
  await page.getByText('Wrong password. Try again.').waitFor();
  await page.getByLabel('Enter password').fill('open1234');
  await press(page, 'Open');
  await page.getByText(/^Shared chat ·/).waitFor();
  await page.getByRole('button', { name: 'garden.jpg' }).locator('img').waitFor();
  await press(page, 'Open report PDF');
  await press(page, 'Close');
  const stored = await page.evaluate(
    () =>
      new Promise((resolve) => {
        const opening = indexedDB.open('duriv');
        opening.onsuccess = () => {
          const keys = opening.result.transaction('files').objectStore('files').getAllKeys();
          keys.onsuccess = () => resolve(keys.result.join());
        };
      }),
  );
  expect(stored).not.toMatch(/report/);

  const owner = await app.open('/favicon.ico', { account: 'ben@example.com' });
  const status = await owner.evaluate(async (token) => {
    const answer = await fetch(`/api/share-access/chat/${token}`, {
      method: 'PUT',
      headers: { Authorization: `Bearer ${localStorage.getItem('duriv.session.access')}` },
      body: JSON.stringify({ visibility: 'private' }),
    });
    return answer.status;
  }, SEEDED_LINKS.chat.password);
  expect(status).toBe(200);
  await press(page, 'Open report PDF');
  await page.getByText('Only the person who shared this can open it').waitFor();
});

test('in a shared chat of several people, what guests wrote stands below their names', async () => {
  const owner = await app.open('/favicon.ico');
  const link = await owner.evaluate(async (chat) => {
    const answer = await fetch(`/api/conversations/${chat}/share`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${localStorage.getItem('duriv.session.access')}` },
      body: JSON.stringify({ scope: 'conversation', access: 'public' }),
    });
    return answer.json();
  }, SEEDED_CHATS.shared);
  const page = await app.open(new URL(link.url).pathname, VISITOR);
  await page.getByText('Then nothing is missing.').waitFor();
  const text = await page.locator('body').innerText();
  expect(text.replace(/\s+/g, ' ')).toMatch(/peppers\. B Ben I can bring the bread\./);
  expect(text.match(/@/g)).toHaveLength(1);
});

test('a link that a friend sent with its password opens without asking for it', async () => {
  const page = await app.open(`/rooms/${SEEDED_ROOMS.ben}`);
  const link = `${app.service.international}/web/s/${SEEDED_LINKS.chat.password}`;
  await app.dev('room-message', { room: SEEDED_ROOMS.ben, text: `Link: ${link}\nPassword: open1234` });
  await page.getByText(link).last().click();
  await page.getByRole('button', { name: 'garden.jpg' }).locator('img').waitFor();
});

test('a drawing in a shared chat opens as a picture', async () => {
  const page = await app.open(`/web/s/${SEEDED_LINKS.chat.hostile}`, VISITOR);
  await page.getByText('SVG', { exact: true }).click();
  await page.locator('img[src^="data:image/svg"]').waitFor();
});
