import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

test('a voice is cloned from a recording, renamed, and deleted in use', async () => {
  const page = await app.open('/voice-settings');
  await button(page, /^Kit Quick and cheerful/).click();
  await button(page, /^Kit.*Selected/).waitFor();

  await button(page, 'Clone a voice').click();
  await button(page, 'Start recording').click();
  await page.getByRole('button', { name: 'Done', disabled: false }).click();
  await page.getByText(/^Recorded 0:\d\d$/).waitFor();
  await page.getByLabel('Name (optional)').fill('Anna');
  await page.waitForTimeout(200);
  await page.reload();
  await button(page, 'Clone a voice').click();
  await page.getByText(/^Recorded 0:\d\d$/).waitFor();
  await becomes(() => page.getByLabel('Name (optional)').inputValue(), 'Anna');
  await button(page, 'Start cloning').click();
  await button(page, /^Anna Cloned voice Selected/).waitFor();

  await button(page, 'More for Anna').click();
  await button(page, 'Rename').click();
  await page.getByLabel('Rename voice').last().fill('Anna at sea');
  await button(page, 'Save').click();
  await button(page, /^Anna at sea/).waitFor();

  await button(page, 'More for Anna at sea').click();
  await button(page, 'Delete').click();
  await button(page, 'Delete').click();
  await button(page, /^Mira.*Selected/).waitFor();
  await page.reload();
  await button(page, /^Mira.*Selected/).waitFor();
  expect(await button(page, /^Anna/).count()).toBe(0);
});

test('who closes the form while the microphone opens is not heard', async () => {
  const page = await app.open('/voice-settings', { account: 'cleo@example.com' });
  await page.evaluate(() => {
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wishes) => {
      const sound = await open(wishes);
      document.title = 'heard';
      const watch = setInterval(() => {
        if (sound.active) return;
        clearInterval(watch);
        document.title = 'not heard';
      }, 50);
      return sound;
    };
  });
  await button(page, 'Clone a voice').click();
  await button(page, 'Start recording').click();
  await button(page, 'Cancel').click();
  await becomes(() => page.title(), 'not heard');
});

test('a file that no voice can be made of says so, and the form stays', async () => {
  const page = await app.open('/voice-settings', { account: 'ben@example.com' });
  await button(page, 'Clone a voice').click();
  await page.getByRole('tab', { name: 'Upload audio' }).click();
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Choose audio or video').click();
  await (await chooser).setFiles('service/files/seeds/clip.mp4');
  await page.getByText('clip.mp4').waitFor();
  await page.reload();
  await button(page, 'Clone a voice').click();
  await page.getByRole('tab', { name: 'Upload audio' }).click();
  await page.getByLabel('Name (optional)').fill('fail');
  await button(page, 'Start cloning').click();
  await page.getByRole('alert').getByText('Several people talk in this recording').waitFor();
  await page.getByText('clip.mp4').waitFor();
  await button(page, 'Cancel').click();
  await button(page, /^fail Failed Several people/).waitFor();
});

test('an avatar is made of a photo with a scene, which a failure gives back', async () => {
  const page = await app.open('/settings');
  await button(page, 'Avatar').click();
  await button(page, 'From a photo').click();
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Choose from photos').click();
  await (await chooser).setFiles('service/files/seeds/garden.jpg');
  await page.getByLabel('What background?').last().fill('A lighthouse');
  await page.reload();
  await becomes(() => page.getByLabel('What background?').last().inputValue(), 'A lighthouse');
  await app.dev('fail', { path: '/voice-call/avatars', method: 'POST', times: 1, status: 500 });
  await button(page, 'Create').click();
  await page.getByText('Service unavailable. Please try again.').waitFor();
  await button(page, 'Create').click();
  await page.getByText('Your avatar is ready').waitFor();

  await button(page, /^Me Mira/).click();
  await page.reload();
  await button(page, 'Background A lighthouse').waitFor();
  await button(page, 'More for Me').click();
  await button(page, 'Delete').click();
  await button(page, 'Delete').click();
  await button(page, /^Lena.*In use/).waitFor();
});

test('a recording that is cut short by another app is sent only when its speaker wants it', async () => {
  const page = await app.open('/my-voices', { account: 'ben@example.com' });
  await button(page, 'Clone my voice').click();
  await button(page, 'Start recording').click();
  // The shortest recording that is accepted.
  await page.getByRole('timer', { name: /^Recording 0:(0[3-9]|[1-5])/ }).waitFor();
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: 'visible' });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await button(page, 'Start cloning').waitFor();
  await page.reload();
  await button(page, 'Clone my voice').click();
  await button(page, 'Start cloning').click();
  await page.getByText('Voice cloned').waitFor();
});
