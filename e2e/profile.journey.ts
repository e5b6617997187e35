/*
 * Follows a user's name and picture from the first login to a change made on another device. One
 * app, started before the first test, serves all of them, and each page opened on it plays a
 * device. Two pages with the same account therefore show whether a change made on one reaches the
 * other. Wrong input and a failing save come before the successful one, so each test also checks
 * that the form keeps what was entered.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { PIXEL } from './pixel';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function choosePhoto(page: Page, mimeType: string, buffer: Buffer) {
  // The listener has to be there before the click that opens the chooser. mimeType is only what
  // the file claims to be; the bytes may say otherwise.
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Change photo', { exact: true }).click();
  await (await choosing).setFiles({ name: 'me', mimeType, buffer });
}

/**
 * Logs in without an existing session. Called twice with the same address, it first creates the
 * account and then acts as a second device of the same user.
 */
async function signUp() {
  const page = await app.open('/login', { account: null });
  await page.getByLabel('Email').fill('fresh@example.com');
  await press(page, 'Get code');
  await page.getByText('Dev mode').waitFor();
  await press(page, 'Log in / Sign up');
  return page;
}

test('a new user chooses a name and a picture, and lands in the app', async () => {
  const page = await signUp();
  await press(page, 'Agree and continue');
  await page.getByText('Set up profile').waitFor();
  // Pressed with no name filled in, to get the message about the permitted length.
  await press(page, 'Done');
  await page.getByText('Enter a name between 1 and 80 characters.').waitFor();
  await page.getByLabel('Name', { exact: true }).fill('unsafe');
  await page.reload();
  // "unsafe" has 6 characters, so the counter at 6/80 shows that the draft came back after the
  // reload. The length is allowed; the name is refused only when it is sent.
  await page.getByText('6/80').waitFor();
  await press(page, 'Done');
  await page.getByText('This name cannot be used. Choose another name.').waitFor();

  // Plain text that claims to be a PNG: the picture must be judged by its content, and the form
  // must accept another one afterwards.
  await choosePhoto(page, 'image/png', Buffer.from('no picture'));
  await page.getByText('This image couldn’t be read. Choose another photo.').waitFor();
  await choosePhoto(page, 'image/png', PIXEL);
  await page.getByText('Remove photo').waitFor();
  await page.reload();
  await page.getByText('Remove photo').waitFor();
  await page.getByLabel('Name', { exact: true }).fill('Fresh 🌱');
  // The second device has to reach this question before the first one answers it, so that it holds
  // an outdated state.
  const other = await signUp();
  await other.getByText('Set up profile').waitFor();
  // fill() left the focus in the name field, so Enter submits the form. The Menu button can be
  // pressed only inside the app.
  await page.keyboard.press('Enter');
  await press(page, 'Menu');

  // The device where the question was still open doesn't ask again.
  await other.reload();
  await other.getByText('Welcome back, Fresh 🌱').waitFor();

  await page.goto(`${app.service.international}/profile`);
  await page.getByText('Remove photo').waitFor();
  await becomes(() => page.getByLabel('Name', { exact: true }).inputValue(), 'Fresh 🌱');
});

test('unsaved changes are kept over a failure, and left behind only when the user says so', async () => {
  // The part of a small phone's screen that its keyboard leaves.
  const size = { width: 360, height: 340 };
  const page = await app.open('/account-security', { size });
  // The accessible name begins with the account's.
  await page.getByRole('button', { name: 'Edit profile' }).click();
  // A locator looks the field up anew at each use, so this one still works after the page was left
  // and opened again.
  const name = page.getByLabel('Name', { exact: true });
  await name.fill('Anna B.');
  // Only the first save fails; the same button succeeds further down.
  await app.dev('fail', { path: '/me/profile', method: 'POST', status: 503 });
  await press(page, 'Save');
  // While there is no alert, 1000 stands in for its position. The check therefore passes only when
  // the alert begins within the 340 pixels that the keyboard leaves free.
  await becomes(async () => ((await page.getByRole('alert').boundingBox())?.y ?? 1000) < size.height, true);

  await press(page, 'Back');
  await page.getByText('Discard changes?').waitFor();
  await press(page, 'Cancel');
  // Neither the failed save nor the cancelled way back may reset the field.
  expect(await name.inputValue()).toBe('Anna B.');
  await press(page, 'Save');
  await page.getByText('Profile updated').waitFor();

  await name.fill('Somebody');
  await press(page, 'Back');
  await press(page, 'Discard');
  // After Discard the saved name has to show, not "Somebody". The filter skips copies of the name
  // that are in the document but hidden.
  await page.getByText('Anna B.').filter({ visible: true }).waitFor();
  await page.getByRole('button', { name: 'Edit profile' }).click();
  await becomes(() => name.inputValue(), 'Anna B.');
});

test('a name that was changed on another device is there as soon as the account is looked at', async () => {
  const account = 'cleo@example.com';
  const page = await app.open('/settings', { account });
  const name = page.getByText('Cleo', { exact: true }).filter({ visible: true });
  await name.waitFor();
  const other = await app.open('/profile', { account });
  await other.getByLabel('Name', { exact: true }).fill('Cleopatra');
  await press(other, 'Save');
  await other.getByText('Profile updated').waitFor();
  // This page was opened before the change and is not reloaded, so the new name can't come from a
  // fresh start of the app.
  await name.click();
  await page.getByRole('button', { name: /Cleopatra Edit profile/ }).waitFor();
});
