/*
 * Runs pages of two accounts side by side and checks that what one person does to a friendship
 * shows on the other's open page. Each test gets a new app, because requests, removals and blocks
 * would change what the next one starts from. Waits for a text or button tie the two pages
 * together: one page acts only after the other has shown the state that the step needs.
 */
import { randomUUID } from 'node:crypto';
import { ANNA, BEN, SOCIAL } from '@service/account/seededAccounts';
import { SEEDED_ROOMS } from '@service/rooms/state';
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp } from './app';
import { speak } from './speak';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

/**
 * Exactness applies to string names only; a pattern matches as it is written.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const composer = (page: Page) => page.getByRole('textbox', { name: 'Message…' });

test('two people find each other, make friends, write, and part again', async () => {
  const ben = await app.open('/friends', { account: 'ben@example.com', size: PHONE });
  const dora = await app.open('/contacts', { account: 'dora@example.com', size: PHONE });
  // Dora's list must be loaded before Ben asks. Either sign will do, and first() is needed because
  // both may match, which a strict wait refuses.
  await button(dora, /^Anna/).or(dora.getByText('Awaiting their accept')).first().waitFor();
  await ben.getByRole('textbox').fill('dora');
  // Two clicks must lead to one request: the strict wait below fails if its text stands there
  // twice.
  await button(ben, 'Add · Dora').dblclick();
  await ben.getByText('Awaiting their accept').waitFor();
  expect(await ben.getByText('dora@example.com').count()).toBe(0);

  // Dora has had her list open all the time. Ignored once, Ben can ask again.
  await button(dora, 'Ignore · Ben').click();
  await button(ben, 'Add · Dora').click();
  await button(dora, 'Accept · Ben').click();
  await button(dora, /^Ben/).click({ button: 'right' });
  await button(dora, 'View profile').click();
  await button(dora, 'Message').click();
  await composer(dora).fill('Hello Ben');
  // "Message" opened the chat from the profile; here the same name sends what was written.
  await button(dora, 'Message').click();

  // Her message also tells Ben's app that they are friends now.
  await button(ben, /^Dora.*Hello Ben/).click();
  // This text is still unsent when the friendship ends, so sending it below must fail without
  // losing it.
  await composer(ben).fill('Half a sentence');
  await speak(ben, 'Record audio');

  await dora.goBack();
  // The first step back has to arrive before the second is taken.
  await dora.waitForURL('**/community/user/*');
  await dora.goBack();
  await button(dora, /^Ben/).click({ button: 'right' });
  await button(dora, 'Remove friend').click();
  // The same name twice: first the entry of the menu, then the answer to its question.
  await button(dora, 'Remove friend').click();
  await button(dora, /^Ben/).waitFor({ state: 'detached' });
  await button(ben, 'Message').click();
  await ben.getByText('Delivery not confirmed').waitFor();
  await ben.getByText('You are no longer friends').waitFor();
  await ben.getByText('Half a sentence').waitFor();
});

test('who was blocked isn’t sent to look for the other again', async () => {
  const ben = await app.open('/contacts', { account: 'ben@example.com', size: PHONE });
  await button(ben, /^Anna/).click();
  // The chat must be open before the block, so that the change reaches a page already in use.
  await composer(ben).waitFor();
  const anna = await app.open(`/community/user/${BEN}`, { size: PHONE });
  await button(anna, 'Block').click();
  await anna.getByText('Block', { exact: true }).click();
  await anna.getByRole('dialog', { name: 'Block Ben?' }).getByRole('button', { name: 'Block' }).click();
  await ben.getByText('You can’t message each other any more.').waitFor();
  // count() doesn't wait, so it comes after the text that shows the block has arrived.
  expect(await ben.getByText('Go to Friends').count()).toBe(0);
});

test('on a slow line, too, each friend goes whom somebody removes', async () => {
  const anna = await app.open('/contacts', { size: PHONE });
  // Each removal takes three seconds, so Cleo's is asked for while Finn's is still on its way.
  await app.dev('fail', { path: '/friends/*', method: 'DELETE', delayMs: 3000 });
  for (const name of [/^Finn/, /^Cleo/]) {
    await button(anna, name).click({ button: 'right' });
    await button(anna, 'Remove friend').click();
    await button(anna, 'Remove friend').click();
    // Waits for the question, not for the row: waiting for the row would let one removal end
    // before the next begins.
    await anna.getByText('Remove friend?').waitFor({ state: 'detached' });
  }
  for (const name of [/^Finn/, /^Cleo/]) await button(anna, name).waitFor({ state: 'detached' });
});

test('the link of a friend asks first, and leads to the room or to those who are asked', async () => {
  const cleo = await app.open(`/web/add/u/${ANNA}`, { account: null, size: PHONE });
  await cleo.getByRole('tab', { name: 'Password Login' }).click();
  await cleo.getByLabel('Username / phone / email').fill('cleo@example.com');
  await cleo.getByLabel('Password', { exact: true }).fill('password1');
  await button(cleo, 'Sign in').click();
  await cleo.getByText('@anna_01').waitFor();
  await button(cleo, 'Add friends').click();
  // Cleo is a friend of Anna's already, so the link leads straight to their room. Ben, below, is
  // no friend of the other account and ends with a request.
  await cleo.getByText('Card 400 of').waitFor();

  const ben = await app.open(`/web/add/u/${SOCIAL}`, { account: 'ben@example.com', size: PHONE });
  await button(ben, 'Add friends').click();
  await ben.getByText('Awaiting their accept').waitFor();

  // A random UUID has the right form but belongs to nobody.
  await ben.goto(`${app.service.international}/web/add/u/${randomUUID()}`);
  await ben.getByText('This link no longer works').waitFor();
});

test('a friend’s last message stays in the list when many chats are newer', async () => {
  const page = await app.open('/', { size: PHONE });
  // Stands in for a first page full of newer chats: rooms are taken out of the real answer, and
  // has_more says that others follow. The pattern ends after limit=100, so requests with further
  // parameters pass unchanged.
  await page.route(/\/threads\?limit=100$/, async (route) => {
    const response = await route.fetch();
    const answer = await response.json();
    const threads = answer.threads.filter(({ kind }: { kind: string }) => kind !== 'room');
    await route.fulfill({ response, json: { ...answer, threads, has_more: true } });
  });
  await app.dev('room-message', { room: SEEDED_ROOMS.ben, text: 'Seen any herons?' });
  await page.goto(new URL('/friends', page.url()).href);
  await button(page, /^Ben.*Seen any herons/).waitFor();
});
