/*
 * Checks the forms that appear in a chat when the assistant's browser needs something from the
 * user. The first test is about who answers: two windows show one sign-in, and a single answer may
 * count. The others are about place: on small screens the form, its text or the field in use must
 * stay between the top edge and the composer. Positions are read through comesToRest, because the
 * page may still be scrolling when an element appears.
 */
import type { Page, Request } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { comesToRest } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
  await app.dev('speed', { characters_per_second: 2000 });
});
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * The method is checked too, since other kinds of request may go to the same address.
 */
const isAnswer = (request: Request) =>
  request.method() === 'POST' && request.url().includes('/login-requests/');

test('a sign-in for the assistant’s browser is answered after a reload, in one of two windows, and the reply goes on', async () => {
  const page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('demo sign-in');
  await button(page, 'Send').click();
  await page.getByLabel('Password').waitFor();
  await page.reload();
  const other = await app.open(new URL(page.url()).pathname + new URL(page.url()).search);
  await other.getByLabel('Password').waitFor();
  // Otherwise browsers would fill in the password saved for our own site.
  expect(await page.getByLabel('Password').getAttribute('autocomplete')).toBe('new-password');

  await page.getByLabel('Username').fill('anna');
  await page.getByLabel('Password').fill('a secret');
  // Spoils the first attempt only: the form must keep what was typed, as the second click on "Sign
  // in" fills in nothing again.
  await app.dev('fail', { path: '/browser/login-requests/*', method: 'POST', status: 500 });
  await button(page, 'Sign in').click();
  await page.getByText('Something went wrong. Please try again.').waitFor();

  // The other window's answer comes too late and changes nothing.
  await other.getByLabel('Username').fill('ben');
  await other.getByLabel('Password').fill('another secret');
  const taken = page.waitForResponse((answer) => isAnswer(answer.request()) && answer.ok());
  // Holds back the answer of the other window until this page's answer has been accepted, so the
  // order is the same in every run.
  await other.route(/login-requests/, async (route) => {
    if (isAnswer(route.request())) await taken;
    await route.continue();
  });
  // Both waits start before the click. The request counts as sent even while the route holds it,
  // so this page signs in second but is heard first, and the other gets 409.
  const sent = other.waitForRequest(isAnswer);
  const refused = other.waitForResponse((answer) => answer.status() === 409);
  await button(other, 'Sign in').click();
  await sent;
  await button(page, 'Sign in').click();
  await refused;
  // The window that was refused must end up like the one that won: the form gone and the reply
  // continued.
  for (const window of [page, other]) {
    await window.getByText('Sent to library.example.com').waitFor();
    await window.getByText('You have two books to bring back.').waitFor();
    expect(await window.getByLabel('Password').count()).toBe(0);
  }

  // The sign-in was to be remembered.
  await page.getByLabel('Ask or build anything…').fill('demo sign-in');
  await button(page, 'Send').click();
  // No form this time, and the name is anna, not ben: the accepted answer was the one remembered.
  await page.getByText('I have signed in as anna').waitFor();
});

test('a form that is higher than the view is read from its beginning, and Back closes its list', async () => {
  const page = await app.open('/', { size: { width: 390, height: 500 } });
  await page.getByLabel('Ask or build anything…').fill('demo form and code');
  await button(page, 'Send').click();
  const top = async () =>
    (await page.getByRole('heading', { name: /^library.example.com/ }).boundingBox())?.y;
  await page.getByLabel('Verification code').waitFor();
  // Had the view scrolled to the end of the form, its heading would lie above the edge with a
  // negative y. A heading without a box counts as 0 and fails as well.
  const place = (await comesToRest(top)) ?? 0;
  expect(place).toBeGreaterThan(0);
  expect(place).toBeLessThan(300);

  await button(page, 'Branch: Harbour').click();
  const choices = page.getByRole('radio');
  await choices.first().waitFor();
  // Back may close only the list; the form behind it must still be there.
  await page.goBack();
  await choices.first().waitFor({ state: 'detached' });
  await button(page, 'Branch: Harbour').waitFor();
});

test('on a phone that lies on its side, what a page is about to do comes into view', async () => {
  const page = await app.open('/', { size: { width: 740, height: 360 } });
  await page.getByLabel('Ask or build anything…').fill('demo page confirm');
  await button(page, 'Send').click();
  const asked = page.getByText('Renews two books until January 20 for €2.');
  await asked.waitFor();
  const bottom = async () => {
    const box = await asked.boundingBox();
    return box && box.y + box.height;
  };
  const composer = await page.getByLabel('Ask or build anything…').boundingBox();
  // The lower edge of the text, not its top, must lie above the composer. With no composer the
  // limit is 0, and the check fails.
  expect(await comesToRest(bottom)).toBeLessThan(composer?.y ?? 0);
});

test('what is typed into a form stays in sight when a keyboard takes half of a small phone, and the Enter key sends it', async () => {
  const page = await app.open('/', { size: { width: 360, height: 640 } });
  await page.getByLabel('Ask or build anything…').fill('demo form');
  await button(page, 'Send').click();
  const field = page.getByLabel('Name on the card');
  await field.click();
  const placeOf = async () => (await field.boundingBox())?.y ?? 0;
  await comesToRest(placeOf);
  // Makes room for a keyboard: 640 less 260 leaves 380. The place was left to settle before, so
  // that only this change moves the field.
  await page.setViewportSize({ width: 360, height: 380 });
  const place = await comesToRest(placeOf);
  const composer = await page.getByLabel('Ask or build anything…').boundingBox();
  expect(place).toBeGreaterThan(50);
  // With the composer at 300, for example, the field would have to begin above 260.
  expect(place + 40).toBeLessThan(composer?.y ?? 0);

  await field.fill('Anna');
  const last = page.getByLabel('New PIN');
  await last.fill('1234');
  await last.press('Enter');
  await page.getByText('Your card is on its way.').waitFor();
});
