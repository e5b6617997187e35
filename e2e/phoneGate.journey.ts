/*
 * Checks the question for a phone number: when it must be answered, when it can be skipped, and
 * how it holds up an action that needs it. Each test signs in with an account, or prepares answers
 * of the service, that bring about one of these cases. After the right code, the tests press a
 * button or wait for a text behind the question to show that it is really gone.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { reloadOnceStored } from './browserTraces';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const TITLE = 'Verify your phone number';

/**
 * Returns right after the last click, without waiting for a result; the caller waits for the text
 * it expects.
 */
async function verify(page: Page, phone: string) {
  await page.getByRole('textbox', { name: 'Phone number' }).fill(phone);
  await press(page, 'Send code');
  await page.getByLabel('6-digit code').fill('123456');
  await press(page, 'Verify');
}

test('an account that must give its number gets in after the right code', async () => {
  const page = await app.open('/', { account: 'must@example.com' });
  await page.getByText(TITLE, { exact: true }).waitFor();
  expect(await page.getByRole('button', { name: 'Close' }).count()).toBe(0);
  await page.getByRole('textbox', { name: 'Phone number' }).fill('415 555 0166');
  await press(page, 'Send code');
  // The country's +1 is put in front and the middle hidden: 415 555 0166 becomes +14****0166.
  await page.getByText('Code sent to +14****0166').waitFor();
  // The step with the code must survive a reload, since the number isn't typed again.
  await reloadOnceStored(page);
  await page.getByLabel('6-digit code').fill('000000');
  await press(page, 'Verify');
  await page.getByText('Incorrect code. Try again.').waitFor();
  await page.getByLabel('6-digit code').fill('123456');
  await press(page, 'Verify');
  await page.getByText('Phone number verified. 50 credits added').waitFor();
  await press(page, 'Menu');
});

test('where the number may wait, it is skipped for good', async () => {
  const page = await app.open('/', { account: 'skip@example.com' });
  await press(page, 'Skip without free credits');
  await page.getByRole('button', { name: 'Menu' }).waitFor();
  await page.reload();
  await page.getByRole('button', { name: 'Menu' }).waitFor();
  // Counting doesn't wait, so "Menu" has to be there first; otherwise the title could be missing
  // only because nothing has loaded.
  expect(await page.getByText(TITLE, { exact: true }).count()).toBe(0);
});

test('an address comes before the number, and a country without text messages can only be skipped', async () => {
  const state = { required: true, email_required: true, country: 'US', sms_unavailable_dials: ['55'] };
  // Despite its name, this prepares a successful answer, repeated often enough to cover each time
  // the page asks again.
  await app.dev('fail', { path: '/me/phone-gate', method: 'GET', status: 200, times: 1000, body: state });
  const page = await app.open('/', { account: 'cleo@example.com' });
  await page.getByRole('textbox', { name: 'Email' }).fill('new@example.com');
  await press(page, 'Send code');
  // Two codes are needed, first from the account's present address (cleo), then from the new one.
  for (const sentTo of ['c***@example.com', 'n***@example.com']) {
    await page.getByText(`Code sent to ${sentTo}`).waitFor();
    await page.getByLabel('6-digit code').fill('123456');
    await press(page, 'Verify');
  }
  await page.getByText('Email verified. Next, your phone number.').waitFor();

  await press(page, 'Country or region: United States +1');
  // Brazil's 55 is in the list of dialling codes without text messages prepared above.
  await page.getByRole('radio', { name: 'Brazil +55' }).click();
  await page.getByText("Numbers here can't get codes right now. Skip for now and verify later.").waitFor();
  // The account is read again after "Skip", which must not bring the question back.
  await app.dev('calm');
  await press(page, 'Skip');
  await press(page, 'Menu');
});

test('an action that needs the number waits for it, and goes on after the last word was read', async () => {
  const page = await app.open('/profile', { account: 'owes@example.com' });
  // Refuses one save only, so it is called again before each attempt that should meet the
  // question.
  const refuse = () =>
    app.dev('fail', {
      path: '/me/profile',
      method: 'POST',
      status: 403,
      body: { detail: { code: 'PHONE_VERIFICATION_REQUIRED' } },
    });
  await page.getByLabel('Name', { exact: true }).fill('Olga');

  await refuse();
  await press(page, 'Save');
  await page.getByText(TITLE, { exact: true }).waitFor();
  await press(page, 'Close');
  // Closing the question gives up the save, and the user is told so.
  await page.getByRole('alert').waitFor();

  await refuse();
  await press(page, 'Save');
  await verify(page, '4155550201');
  await page.getByText("We couldn't confirm this number automatically", { exact: false }).waitFor();
  // The save must still be waiting while the last message is unread. "Get started" sends it again,
  // and as the one refusal is used up, it goes through.
  expect(await page.getByText('Profile updated').count()).toBe(0);
  await press(page, 'Get started');
  await page.getByText('Profile updated').waitFor();
});
