/*
 * Opens seeded share links as a visitor, as somebody who signs in on the way, and as a friend who
 * got the link in a room. What an owner does meanwhile goes straight to the API, from a page that
 * carries the owner's session but doesn't run the app. The app is started anew for each test,
 * because one of them makes the password link private and a later one opens that same link.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { SEEDED_ROOMS } from '@service/rooms/state';
import { SEEDED_LINKS } from '@service/sharing/seededLinks';
import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP, type RunningApp, runApp } from './app';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

/**
 * `null` opens the page with nobody signed in; leaving `account` out gives a signed-in page, as
 * the tests of the owner and the room need it.
 */
const VISITOR = { account: null };
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/**
 * Expects the sign-in form to be open or on its way, and returns after Enter without waiting for
 * the result. The caller has to wait for something that appears after the sign-in.
 */
async function signIn(page: Page) {
  await page.getByRole('tab', { name: 'Password' }).click();
  await page.getByRole('textbox').first().fill('cleo@example.com');
  await page.locator('input[type=password]').fill('password1');
  await page.keyboard.press('Enter');
}

test('a file for chosen friends opens once its reader has signed in, and is left at once', async () => {
  // Gives the history a page before the link, to which the way back must lead at the end.
  const page = await app.open('/legal', VISITOR);
  await page.goto(`${app.service.international}/web/share/${SEEDED_LINKS.file.friends}`);
  await press(page, 'Sign in to view');
  await signIn(page);

  await page.getByText('1 / 2').waitFor();
  await press(page, 'Close');
  await page.getByText('1 / 2').waitFor({ state: 'detached' });
  // A single step back has to reach `/legal`: neither the sign-in nor the closed file may be left
  // in between.
  await page.goBack();
  await page.waitForURL('**/legal');
});

test('who signs in for a link gets there, though the app had to start anew while they looked for a code', async () => {
  const page = await app.open(`/web/s/${SEEDED_LINKS.chat.friends}`, VISITOR);
  await press(page, 'Sign in to view');
  await page.getByRole('tab', { name: 'Password' }).waitFor();
  // Loads the app anew at its start address, so the link that was asked for has to outlast the
  // page.
  await page.goto(app.service.international);
  await signIn(page);
  await page.getByText('Thank you!').waitFor();
  // The second visit to the start address must show the usual welcome: the remembered link is used
  // up after one time.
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
  await page.getByText(/^Chat ·/).waitFor();
  // Waiting for the image inside the button shows that the password opened the files too, not just
  // the text.
  await page.getByRole('button', { name: 'garden.jpg' }).locator('img').waitFor();
  await press(page, 'Open report PDF');
  await press(page, 'Close');

  const owner = await app.open(PAGE_WITHOUT_APP, { account: 'ben@example.com' });
  const status = await owner.evaluate(async (token) => {
    // The function runs in the page, where the token of the session is stored. It can't see the
    // variables of the test, so the link is handed over as an argument.
    const answer = await fetch(`/api/share-access/chat/${token}`, {
      method: 'PUT',
      headers: { Authorization: `Bearer ${localStorage.getItem('duriv.session.access')}` },
      body: JSON.stringify({ visibility: 'private' }),
    });
    return answer.status;
  }, SEEDED_LINKS.chat.password);
  expect(status).toBe(200);
  // The guest's page isn't reloaded. The file is asked for again and refused, though the same page
  // opened it before.
  await press(page, 'Open report PDF');
  await page.getByText('Only the person who shared this can open it').waitFor();
});

test('in a shared chat of several people, what guests wrote stands below their names', async () => {
  const owner = await app.open(PAGE_WITHOUT_APP);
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
  // Line breaks are folded into single spaces first, so the pattern tests the order alone: the end
  // of one message, then "B" and "Ben", then what Ben wrote.
  expect(text.replace(/\s+/g, ' ')).toMatch(/peppers\. B Ben I can bring the bread\./);
});

test('a link that a friend sent with its password opens without asking for it', async () => {
  const page = await app.open(`/rooms/${SEEDED_ROOMS.ben}`);
  const link = `${app.service.international}/web/s/${SEEDED_LINKS.chat.password}`;
  // Link and password arrive in one message. The test types no password after this, so the app has
  // to take it from there.
  await app.dev('room-message', { room: SEEDED_ROOMS.ben, text: `Link: ${link}\nPassword: open1234` });
  await page.getByText(link).last().click();
  await page.getByRole('button', { name: 'garden.jpg' }).locator('img').waitFor();
});

test('a drawing in a shared chat opens as a picture', async () => {
  const page = await app.open(`/web/s/${SEEDED_LINKS.chat.hostile}`, VISITOR);
  await page.getByText('SVG', { exact: true }).click();
  await page.locator('img[src^="data:image/svg"]').waitFor();
});
