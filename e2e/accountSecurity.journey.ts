/*
 * Walks through the changes of an account's e-mail address, phone number, password and ID up to
 * its deletion, with the faults that can occur on the way. Failures are ordered with
 * `app.dev('fail')` before the press that is to meet them: a status refuses the request, `drop`
 * loses the answer to work that was done, and `delayMs` holds it back. All tests share one
 * service, so changes last; the deletion therefore uses an account that no other test here opens.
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

/**
 * A string must match the whole label; a pattern such as /^Email/ serves buttons whose label goes
 * on. There is no `first()`, so Playwright throws if two buttons match.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).click();

/** The server does it, but the answer is lost. */
const loseAnswer = (path: string, method = 'POST') => app.dev('fail', { path, method, drop: 1 });

/**
 * The space is typed on purpose of the check: the form has to accept a code in two groups.
 */
async function fillCode(page: Page) {
  await page.getByLabel('6-digit code').fill('123 456');
}

test('a new e-mail address is proved by the old one, and the list shows it', async () => {
  // The form appears by itself once a later request works.
  await app.dev('fail', { path: '/me/account-security', status: 500 });
  const page = await app.open('/account-security', { account: 'ben@example.com' });
  await press(page, /^Email/);
  await page.getByRole('textbox', { name: 'Email' }).fill('anna@example.com');
  await press(page, 'Continue');
  // A taken address is refused before any code is asked for, and the form stays open, so the same
  // field can be filled again.
  await page.getByText('This contact belongs to another account.', { exact: false }).waitFor();

  await page.getByRole('textbox', { name: 'Email' }).fill('benjamin@example.com');
  await press(page, 'Continue');
  await page.getByText('Code sent to b***@example.com').waitFor();
  // The user reads the code in another app while Android ends this one.
  await reloadOnceStored(page);
  // No earlier step is repeated after the reload: the form has to come back at the question for
  // the code.
  await fillCode(page);
  await press(page, 'Continue');
  await page.getByText('Verify your new contact').waitFor();
  await fillCode(page);
  // Ordered only after the first code was accepted, so that it hits the confirmation. The app must
  // then find out without an answer that the change went through.
  await loseAnswer('/me/contact-change/*');
  await press(page, 'Confirm');
  await page.getByText('Contact updated').waitFor();
  await page.getByText('b***@example.com').waitFor();
});

test('a new phone number is proved by the password; a wrong one can be mended', async () => {
  const page = await app.open('/account-security-edit?kind=phone', { account: 'anna@example.com' });
  await page.getByRole('textbox', { name: 'Phone number' }).fill('4155550177');
  await page.getByRole('radio', { name: 'Password' }).click();
  await press(page, 'Continue');
  await page.getByLabel('Current password').fill('wrong');
  await press(page, 'Continue');
  await page.getByText('Incorrect current password.').waitFor();
  // The wrong password costs only this step: the number entered before is still there.
  await page.getByLabel('Current password').fill('password1');
  await press(page, 'Continue');
  // Just one code is needed here, for the new number, because the password has taken the place of
  // the code to the old contact.
  await fillCode(page);
  await press(page, 'Confirm');
  // The list masks the middle: 4155550177 shows as +14****0177, which is the country code 1, the
  // first digit and the last four.
  await page.getByText('+14****0177').waitFor();
});

test('a number confirmed while the form is left shows in the list', async () => {
  const page = await app.open('/account-security', { account: 'owes@example.com' });
  await press(page, /^Phone number/);
  await page.getByRole('textbox', { name: 'Phone number' }).fill('4155550188');
  await press(page, 'Continue');
  await fillCode(page);
  let leave = () => {};
  const left = new Promise<void>((resolve) => {
    // A promise runs its function at once, so `leave` already holds the real `resolve` when it is
    // called below.
    leave = resolve;
  });
  // Holds the confirmation back until `leave()` is called, so "Back" is certain to be pressed
  // while the request is still under way.
  await page.route('**/me/contact-change/**', async (route) => {
    await left;
    await route.continue();
  });
  await press(page, 'Confirm');
  await press(page, 'Back');
  leave();
  await page.getByText('+14****0188').waitFor();
});

test('the password and the account ID change, and their faults are told', async () => {
  const page = await app.open('/account-security', { account: 'cleo@example.com' });
  await press(page, /^Password/);
  await page.getByLabel('Current password').fill('wrong');
  await page.getByLabel('New password', { exact: true }).fill('password2');
  await page.getByLabel('Confirm new password').fill('password3');
  await press(page, 'Save');
  // The current password is wrong as well, but the mismatch is told first. Only when both new
  // entries agree does the next press bring up the other fault.
  await page.getByText('The passwords do not match.').waitFor();
  await page.getByLabel('Confirm new password').fill('password2');
  await press(page, 'Save');
  await page.getByText('Incorrect current password.').waitFor();
  await page.getByLabel('Current password').fill('password1');
  // The password is changed on the server although no answer comes, and the page must still report
  // success.
  await loseAnswer('/me/password');
  await press(page, 'Save');
  await page.getByText('Password updated').waitFor();

  await press(page, /^QEL ID/);
  await page.getByRole('textbox', { name: 'QEL ID' }).fill('anna_01');
  await press(page, 'Save');
  await page.getByText('This QEL ID is unavailable. Choose another.').waitFor();
  await page.getByRole('textbox', { name: 'QEL ID' }).fill('cleopatra');
  await press(page, 'Save');
  // The label of this button contains the present ID, so finding it proves that the new one is
  // shown.
  await press(page, /^QEL ID cleopatra/);
});

test('who leaves before a new password is refused hears of it', async () => {
  const page = await app.open('/account-security', { account: 'finn@example.com' });
  await press(page, /^Password/);
  await page.getByLabel('Current password').fill('wrong');
  await page.getByLabel('New password', { exact: true }).fill('password2');
  await page.getByLabel('Confirm new password').fill('password2');
  // Leaves 1.5 seconds to press "Back" before the refusal arrives, so the message has to appear
  // outside the form.
  await app.dev('fail', { path: '/me/password', method: 'POST', delayMs: 1500 });
  await press(page, 'Save');
  await press(page, 'Back');
  await page.getByText('Incorrect current password.').waitFor();
});

test('who forgot the password is signed out and led to a new one', async () => {
  const page = await app.open('/account-security-edit?kind=password', { account: 'dora@example.com' });
  await press(page, /^Forgot your password/);
  await page.getByText('Reset password').waitFor();
  // The address is carried over into the reset form. It is a field's value and not text on the
  // page, hence the polling of `inputValue()`.
  await becomes(() => page.getByLabel('Email').first().inputValue(), 'dora@example.com');
});

test('a double tap does not answer the last question before an account is deleted', async () => {
  const page = await app.open('/account-security', { account: 'owes@example.com', language: 'zh-CN' });
  // The refusal keeps the account, while the message at the end still proves that the deletion was
  // requested.
  await app.dev('fail', { path: '/me/account', method: 'DELETE', status: 500 });
  await press(page, '注销账号');
  // The second click may land where the next question has just appeared, and must not answer it.
  await page.getByRole('button', { name: '继续' }).dblclick();
  // By keyboard, because a click so soon would count as part of the double click.
  await page.getByRole('button', { name: '永久注销' }).press('Enter');
  await page.getByText('没能注销账号，请重试').waitFor();
});

test('an account is deleted after two questions, unless the server refuses', async () => {
  const page = await app.open('/account-security', { account: 'emil@example.com' });
  // Starts from the first button each time, so the second call also shows that a failed deletion
  // can be tried again from the beginning.
  const erase = async () => {
    await press(page, 'Delete Account');
    await press(page, 'Continue');
    await press(page, 'Delete permanently');
  };
  await app.dev('fail', { path: '/me/account', method: 'DELETE', status: 500 });
  await erase();
  await page.getByText("Couldn't delete account. Please try again.").waitFor();
  await loseAnswer('/me/account', 'DELETE');
  await erase();
  await page.getByRole('button', { name: 'Get code' }).waitFor();
  // The sign-in form alone would only show that this browser is signed out. Asking the service
  // with the right password and getting 401 shows that the account is gone.
  const answer = await fetch(`${app.service.international}/api/login-with-password`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ account: 'emil@example.com', password: 'password1' }),
  });
  expect(answer.status).toBe(401);
});
