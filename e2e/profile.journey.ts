import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { PIXEL } from './pixel';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function choosePhoto(page: Page, mimeType: string, buffer: Buffer) {
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Change photo', { exact: true }).click();
  await (await choosing).setFiles({ name: 'me', mimeType, buffer });
}

test('a new user chooses a name and a picture, and lands in the app', async () => {
  const page = await app.open('/login', { account: null });
  await page.getByLabel('Email').fill('fresh@example.com');
  await press(page, 'Get code');
  await page.getByText('Dev mode').waitFor();
  await press(page, 'Log in / Sign up');

  await press(page, 'Agree and continue');
  await page.getByText('Set up profile').waitFor();
  await press(page, 'Done');
  await page.getByText('Enter a name between 1 and 80 characters.').waitFor();
  await page.getByLabel('Name', { exact: true }).fill('unsafe');
  await press(page, 'Done');
  await page.getByText('This name cannot be used. Choose another name.').waitFor();

  await choosePhoto(page, 'image/png', Buffer.from('no picture'));
  await page.getByText('This image couldn’t be read. Choose another photo.').waitFor();
  await choosePhoto(page, 'image/png', PIXEL);
  await page.getByText('Remove photo').waitFor();
  await page.getByLabel('Name', { exact: true }).fill('Fresh 🌱');
  await page.keyboard.press('Enter');
  await press(page, 'Menu');

  await page.goto(`${app.service.international}/profile`);
  await page.getByText('Remove photo').waitFor();
  expect(await page.getByLabel('Name', { exact: true }).inputValue()).toBe('Fresh 🌱');
});

test('unsaved changes are kept over a failure, and left behind only when the user says so', async () => {
  const page = await app.open('/account-security');
  // Its name begins with the account's.
  await page.getByRole('button', { name: 'Edit profile' }).click();
  const name = page.getByLabel('Name', { exact: true });
  await name.fill('Anna B.');
  await app.dev('fail', { path: '/me/profile', method: 'POST', status: 503 });
  await press(page, 'Save');
  await page.getByRole('alert').waitFor();

  await press(page, 'Back');
  await page.getByText('Discard changes?').waitFor();
  await press(page, 'Cancel');
  expect(await name.inputValue()).toBe('Anna B.');
  await press(page, 'Save');
  await page.getByText('Profile updated').waitFor();

  await name.fill('Somebody');
  await press(page, 'Back');
  await press(page, 'Discard');
  await page.getByText('Anna B.').waitFor();
});
