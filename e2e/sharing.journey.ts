/*
 * Follows sharing from both sides at once, with a page for the owner and one for the reader. In
 * the first test a reply goes out by a link with a password and is closed again; in the second a
 * friend is let into a chat, and his right to write is switched on and off while he uses it. What
 * one page does is awaited on the other, so the order of the steps matters. Each test starts its
 * own app, with replies sped up.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { requestAs } from './requestAs';
import { withClipboard } from './withClipboard';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
  await app.dev('speed', { characters_per_second: 4000 });
});
afterEach(() => app.close());

/**
 * `exact` applies to strings; a pattern is matched as it is. The last match is taken, so a button
 * in a sheet comes before one of the same name below it.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();

test('a reply goes out by a link with a password, opens for somebody without an account, and is taken back', async () => {
  const anna = await app.open('/');
  await anna.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await anna.getByLabel('Ask or build anything…').fill('When is high tide?');
  await button(anna, 'Send').click();
  // This button belongs to a finished reply, so sharing doesn't start while the text is still
  // coming.
  await button(anna, 'Branch in new chat').waitFor();
  await button(anna, 'Share').click();
  await anna.getByText('2 selected').waitFor();
  await button(anna, 'Share').click();
  await button(anna, 'Share link').click();

  await anna.getByRole('radio', { name: /^Anyone/ }).click();
  await anna.getByRole('checkbox', { name: 'Require password' }).click();
  await button(anna, 'OK').click();
  // Copying the link saves the password without another button.
  await anna.getByLabel('Password', { exact: true }).fill('lighthouse');
  // Copying and reading back stay together in one callback, so that `withClipboard` spans both.
  const copied = await withClipboard(async () => {
    await button(anna, 'Copy link & password').click();
    await anna.getByText('Link and password copied').waitFor();
    return anna.evaluate(() => navigator.clipboard.readText());
  });
  // The password has to be the last line. If the copied text has another form, no link is found
  // and `new URL` below throws.
  const [, link = ''] = /Link: (\S+)\nPassword: lighthouse$/.exec(copied) ?? [];

  const guest = await app.open(new URL(link).pathname, { account: null });
  await guest.getByLabel('Enter password').fill('lighthouse');
  await button(guest, 'Open').click();
  await guest.getByText('only repeat it').waitFor();

  await anna.getByRole('radio', { name: /^Only me/ }).click();
  // Once this is gone the owner's page has taken up the change; a reload of the guest before that
  // could still find the link open.
  await anna.getByText('Also send to friends').waitFor({ state: 'detached' });
  await guest.reload();
  await guest.getByText('Only the person who shared this can open it').waitFor();
});

test('a friend who is let into a chat reads it, and writes as long as the owner allows it', async () => {
  const path = `/search-chat/${SEEDED_CHATS.long}`;
  const anna = await app.open(path);
  await button(anna, 'More').click();
  await anna.getByText('Add people').click();
  await anna.getByRole('checkbox', { name: 'Ben' }).click();
  await button(anna, 'Add (1)').click();
  await anna.getByText('Added 1 friend').waitFor();

  const ben = await app.open('/legal', { account: 'ben@example.com' });
  let tell = () => {};
  // The function given to a promise runs at once, so `tell` is the real one before a request can
  // reach the route. The empty function above merely gives it a value until then.
  const isTold = new Promise<void>((resolve) => {
    tell = resolve;
  });
  // Holds back the requests for the threads and for a single conversation. The address has to end
  // there or go on with a query: `/conversations/abc?x=1` is held, `/conversations/abc/share` is
  // not.
  await ben.route(/\/(threads|conversations\/[\w-]+)(\?|$)/, async (route) => {
    await isTold;
    await route.continue();
  });
  // Waiting for the whole page could take longer than the moment under test.
  await ben.goto(app.service.international + path, { waitUntil: 'commit' });
  // Until the server has answered whether Ben may write, the composer stays out of sight.
  for (const isSeen of [false, true])
    await ben.waitForFunction(
      (seen) => document.querySelector('textarea')?.checkVisibility({ opacityProperty: true }) === seen,
      isSeen,
    );
  // Lets the held requests go on. The promise stays resolved, so later ones pass without waiting.
  tell();
  await ben.getByText('You can view this chat').waitFor();
  await button(anna, /^People in this chat/).click();
  // Ben's page stays open as it is: the new right has to reach it without a reload.
  await anna.getByRole('radio', { name: 'Can chat' }).click();
  await button(anna, 'Close').click();

  await ben.getByRole('textbox').fill('And what goes with quinces?');
  await button(ben, 'Send').click();
  await anna.getByText('And what goes with quinces?').first().waitFor();
  await ben.getByText('This machine has no model').waitFor();
  await ben.getByRole('textbox').fill('demo page confirm');
  await button(ben, 'Send').click();
  await anna.getByText('Ben asked for this').waitFor();
  // The same question on a page without messages.
  const browser = await app.open('/browser');
  // Seen here before it is answered in the chat, as the answer settles the question.
  await browser.getByText('Ben asked for this').waitFor();
  await ben.getByText('Waiting for the owner').waitFor();
  // The owner's answer decides for the member: Ben's page waits, then shows the reply to a
  // refusal.
  await button(anna, 'Cancel').click();
  await ben.getByText('Then they go back on time.').waitFor();
  // Sent as a request of Anna's, without going through the pages. It comes before 'demo confirm',
  // whose work is then shown as running on the owner's computer.
  await requestAs(anna, `/conversations/${SEEDED_CHATS.long}/member-computers`, { devices: ['device-mac'] });
  await ben.getByRole('textbox').fill('demo confirm');
  await button(ben, 'Send').click();
  await ben.getByText('The owner has to allow this first').waitFor();
  await ben.getByText(/^Working on the owner’s computer/).waitFor();
  await button(anna, 'Deny').click();
  await ben.getByText('Then I leave them alone.').waitFor();

  await ben.getByRole('textbox').fill('demo ask');
  await button(ben, 'Send').click();
  await ben.getByText('Only the owner can answer').waitFor();
  // The question was caused by Ben, but the choice is made on Anna's page; Ben just sees the
  // outcome.
  await anna.getByRole('radio', { name: 'By boat' }).click();
  await button(anna, 'Send').first().click();
  await ben.getByText('Then we go like this: By boat.').waitFor();

  await ben.getByRole('textbox').fill('Half a letter');
  await button(anna, /^People in this chat/).click();
  await anna.getByRole('radio', { name: 'Can view' }).click();
  await ben.getByText('You can view this chat').waitFor();
  // Read after the notice has appeared, so the right is already gone by then. What was typed but
  // not sent must outlast that.
  expect(await ben.getByRole('textbox').inputValue()).toBe('Half a letter');

  // When Ben may no longer write, his recording stops.
  await anna.getByRole('radio', { name: 'Can chat' }).click();
  await ben.getByText('You can view this chat').waitFor({ state: 'detached' });
  // Removes the draft that was kept above, so the recording starts from an empty field.
  await ben.getByRole('textbox').fill('');
  await button(ben, 'Voice input').click();
  await button(ben, 'Stop recording').waitFor();
  await anna.getByRole('radio', { name: 'Can view' }).click();
  await ben.getByText('You can view this chat').waitFor();
  await button(ben, 'Stop recording').click();
});
