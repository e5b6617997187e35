/*
 * Goes through the ways into an account: a code by email, a password, a new password, the human
 * check, and the return after a session has ended. It also checks what the form keeps and what it
 * forgets on the way. The tests share one server, so a password that is changed here stays
 * changed, and the human check has to be switched off again. Failures are arranged with `app.dev`
 * right before the request that should meet them.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { reloadOnceStored } from './browserTraces';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const NOBODY = { account: null };
/**
 * The menu appears once somebody is signed in and the app is ready, so most tests end with this
 * wait.
 */
const signedIn = (page: Page) => page.getByRole('button', { name: 'Menu' }).waitFor();
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/**
 * Called from the test itself, outside the browser and without a session. `fetch` resolves for a
 * refused call as well, so a refusal shows up in what the test looks at next.
 */
const post = (path: string, body: object) =>
  fetch(`${app.service.international}/api${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

/**
 * Returns after the click. Whoever needs the code to be sent has to wait for the notice.
 */
async function askForCode(page: Page, email: string) {
  await page.getByLabel('Email').fill(email);
  await press(page, 'Get code');
}

test('a new address signs up by a code and goes on to its profile', async () => {
  const page = await app.open('/', NOBODY);
  await page.getByLabel('Email').fill('new@example.com');
  await page.keyboard.press('Enter');
  await page.getByText("Code sent to n***@example.com. If it's not there, check your spam folder.").waitFor();
  // No code is typed, and yet this passes, while an empty field would be answered with 'Enter the
  // code'. The form has filled it in by itself.
  await press(page, 'Log in / Sign up');
  await page.getByText('Set up profile').waitFor();
});

test('a wrong code and one that is too old are told apart, then the right one is taken', async () => {
  const page = await app.open('/login', NOBODY);
  await askForCode(page, 'ben@example.com');
  await page.getByText('Dev mode').waitFor();
  await page.getByLabel('Email').fill('emil@example.com');
  // The notice belongs to the address it was sent to: it goes away for another one and comes back
  // with the first, without a new request.
  await page.getByText('Code sent to').waitFor({ state: 'hidden' });
  await page.getByLabel('Email').fill('ben@example.com');
  await page.getByText('Code sent to b***@example.com').waitFor();
  // Replaces the code that the form filled in.
  await page.getByLabel('Code', { exact: true }).fill('000000');
  await press(page, 'Log in / Sign up');
  await page.getByText('Incorrect code').waitFor();

  await page.getByLabel('Code', { exact: true }).fill('123456');
  const detail = 'Verification code has expired, please get a new one';
  // The code just typed is the right one; the arranged answer makes it look too old for once. The
  // form shows its own words for this and not those of the server.
  await app.dev('fail', { path: '/login-email', status: 400, body: { detail } });
  await press(page, 'Log in / Sign up');
  await page.getByText('This code is no longer valid. Get a new one.').waitFor();
  // By keyboard, because a click so soon after the last one counts as a double click.
  await page.getByRole('button', { name: 'Log in / Sign up', exact: true }).press('Enter');
  await signedIn(page);
});

test('a code whose answer was lost is told as used up, and a new one can be had at once', async () => {
  const page = await app.open('/login', NOBODY);
  await askForCode(page, 'gia@example.com');
  await page.getByText('Dev mode').waitFor();
  // The request gets no answer, so the page can't know whether the code was used.
  await app.dev('fail', { path: '/login-email', drop: 1 });
  await press(page, 'Log in / Sign up');
  // Asks for an alert with some text in it, since an empty one may already be on the page.
  await page.getByRole('alert').filter({ hasText: /\S/ }).waitFor();
  // These words leave open whether the code is wrong or too old. After a lost answer the form has
  // to tell it as used up, not as a typing mistake.
  const detail = 'Incorrect or expired verification code';
  await app.dev('fail', { path: '/login-email', status: 400, body: { detail } });
  await press(page, 'Log in / Sign up');
  await page.getByText('This code is no longer valid. Get a new one.').waitFor();
  // Pressed right after the refusal: no waiting time may stand in the way of a new code.
  await press(page, 'Get code');
  await page.getByText('Code sent to g***@example.com').waitFor();
  await press(page, 'Log in / Sign up');
  await page.getByText('Set up profile').waitFor();
});

test('who is signed in never sees the sign-in form', async () => {
  const page = await app.open('/', { account: 'anna@example.com' });
  // Applies to pages loaded from now on, and runs before the app's own scripts, so a form that
  // shows just for a moment is noticed too.
  await page.addInitScript(() => {
    const watching = new MutationObserver(() => {
      // The body doesn't exist yet at the first changes. The mark is put on the root element,
      // where the test can read it after the load.
      if (document.body?.textContent.includes('Get code')) document.documentElement.dataset.asked = 'yes';
    });
    // Watches the whole document, because there is no body to watch when this script runs.
    watching.observe(document, { childList: true, subtree: true });
  });
  await page.goto(`${app.service.international}/login`);
  await signedIn(page);
  // Read after the menu has appeared, when the form has had its chance to show. Without a mark the
  // value is undefined.
  expect(await page.evaluate(() => document.documentElement.dataset.asked)).toBeUndefined();
});

test('a refused password offers a code; the account ID and the right password lead in', async () => {
  const page = await app.open('/login', NOBODY);
  await page.getByRole('tab', { name: 'Password Login' }).click();
  await page.getByLabel('Username / phone / email').fill('anna_01');
  await page.getByLabel('Password', { exact: true }).fill('password2');
  await press(page, 'Sign in');
  await page.getByText('Incorrect account or password').waitFor();
  await page.getByRole('button', { name: 'Log in with a code' }).waitFor();
  // `exact` keeps out other fields and buttons whose label merely contains the word.
  await page.getByLabel('Password', { exact: true }).fill('password1');
  await page.keyboard.press('Enter');
  await signedIn(page);
});

test('what was typed stays as and where it is, through an error, the other tab and a look at the terms', async () => {
  const page = await app.open('/login', NOBODY);
  // A locator looks for its element anew at each use, so these two last through the change of tabs
  // and pages. The `?.` below is there for the types, as both names give a locator.
  const [code, password] = ['Code Login', 'Password Login'].map((name) => page.getByRole('tab', { name }));
  await password?.click();
  await page.getByLabel('Password', { exact: true }).fill('half a secret');
  await code?.click();
  await page.getByLabel('Email').fill('me@example.com');
  const place = () => page.getByLabel('Email').boundingBox();
  const before = await place();
  await press(page, 'Log in / Sign up');
  await page.getByText('Enter the code').waitFor();
  // Position and size are compared, so the error must find room without pushing the field away.
  expect(await place()).toEqual(before);
  await page.getByRole('link', { name: 'Terms of Service' }).click();
  await page.waitForURL('**/legal*');
  await page.goBack();
  // Asks repeatedly, as the form may still be getting its values back after the return.
  await becomes(() => page.getByLabel('Email').inputValue(), 'me@example.com');
  await password?.click();
  expect(await page.getByLabel('Password', { exact: true }).inputValue()).toBe('half a secret');
});

test('an address outlives a reload, with its code still to come; secrets do not, nor does it after the sign-in', async () => {
  const page = await app.open('/login', NOBODY);
  await page.getByRole('tab', { name: 'Password Login' }).click();
  await page.getByLabel('Password', { exact: true }).fill('secret');
  await page.getByRole('tab', { name: 'Code Login' }).click();
  await askForCode(page, 'finn@example.com');
  await page.getByText('Dev mode').waitFor();
  await page.reload();
  // The code field is there without a new request, so the form still knows that a code is on its
  // way.
  await page.getByLabel('Code', { exact: true }).waitFor();
  await becomes(() => page.getByLabel('Email').inputValue(), 'finn@example.com');
  // The address comes back but the code doesn't: what is secret must not be stored over a reload.
  // The password typed at the start is checked in the same way below.
  expect(await page.getByLabel('Code', { exact: true }).inputValue()).toBe('');
  await page.getByRole('tab', { name: 'Password Login' }).click();
  expect(await page.getByLabel('Password', { exact: true }).inputValue()).toBe('');

  await page.getByRole('tab', { name: 'Code Login' }).click();
  // Typed by hand this time, since the reload has emptied the field.
  await page.getByLabel('Code', { exact: true }).fill('123456');
  await press(page, 'Log in / Sign up');
  await signedIn(page);
  await page.goto(`${app.service.international}/account-security`);
  await press(page, 'Sign out');
  // The page behind has a button of the same name, so the search is kept to the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
  // Waits for the form before its address is read, as an empty field would prove nothing while the
  // page is loading.
  await page.getByLabel('Code', { exact: true }).waitFor();
  expect(await page.getByLabel('Email').inputValue()).toBe('');
});

test('a lost password is replaced by a code', async () => {
  const page = await app.open('/login', NOBODY);
  await page.getByRole('tab', { name: 'Password Login' }).click();
  await page.getByLabel('Username / phone / email').fill('cleo@example.com');
  await press(page, 'Forgot password?');
  await press(page, 'Back to sign in');
  // The address is carried along to the reset and back again.
  expect(await page.getByLabel('Username / phone / email').inputValue()).toBe('cleo@example.com');
  await press(page, 'Forgot password?');
  await press(page, 'Send code');
  await page.getByLabel('Email verification code').waitFor();
  await reloadOnceStored(page);
  // A code may be pasted with a space: '123 456' has to count as 123456. No new code is asked for
  // after the reload.
  await page.getByLabel('Email verification code').fill('123 456');
  const password = page.getByLabel('Set a new password (at least 8 chars)');
  // Five characters, below the eight that are needed; 'password3' has nine. The form stays open
  // with the code still in it.
  await password.fill('short');
  await press(page, 'Reset & sign in');
  await page.getByText('New password must be at least 8 chars').waitFor();
  await password.fill('password3');
  // The request is cut off once, and a single press must still lead into the account.
  await app.dev('fail', { path: '/reset-password', method: 'POST', drop: 1 });
  await page.getByRole('button', { name: 'Reset & sign in' }).click();
  await signedIn(page);
});

test('the human check can be out of reach, fail, expire, be given up and be passed', async () => {
  await app.dev('human-check', { required: true });
  const page = await app.open('/login', NOBODY);
  // Finds the frame anew at each use, so it also serves the one that is loaded after 'Try again'.
  const check = page.frameLocator('iframe');

  // Cut off before the code is asked for, so the check can't load when it is needed.
  await app.unplug();
  await askForCode(page, 'dora@example.com');
  const failure = page.getByText("The check didn't pass or couldn't load. Please try again.");
  await failure.waitFor();
  await app.plugIn();
  await press(page, 'Try again');
  // The message has to go away first. Otherwise the next wait for it would be met by the old one
  // and say nothing about the expiry.
  await failure.waitFor({ state: 'hidden' });
  await check.getByRole('button', { name: 'Expire' }).click();
  await failure.waitFor();
  await press(page, 'Cancel');
  // Giving up has its own message, apart from that of a check that failed.
  await page.getByText('Security check cancelled').waitFor();

  await press(page, 'Get code');
  await check.getByRole('button', { name: 'Fail' }).click();
  await press(page, 'Try again');
  await check.getByRole('button', { name: 'I am a person' }).click();
  await page.getByText('Code sent to d***@example.com').waitFor();
  // The setting belongs to the server that the tests share; the next one asks for a code without
  // passing a check.
  await app.dev('human-check', { required: false });
});

test('a password changed elsewhere leads to the sign-in page with the reason', async () => {
  const email = 'emil@example.com';
  const page = await app.open('/', { account: email });
  await signedIn(page);
  // A running app would notice the change before the journey looks.
  await page.goto('about:blank');
  // The code has to be requested first, since the reset is confirmed with it. Both calls come from
  // outside the browser, as if from another device.
  await post('/send-verification-code', { email });
  await post('/reset-password', { email, password: 'password4', verification_code: '123456' });
  // The notice may have disappeared by the time everything is loaded.
  await page.goto(app.service.international, { waitUntil: 'commit' });
  await page.getByText('Your session expired. Please sign in again.').waitFor();
  // The notice alone isn't enough: the form has to be there to sign in again.
  await page.getByRole('button', { name: 'Get code' }).waitFor();
});
