/*
 * Covers moments when two features meet: a chat is deleted while the app made in it is being
 * edited, and somebody signs out during a call. In both, the page is first brought into the middle
 * of one task before the other event strikes, and the test then checks what is left of the first.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/**
 * Sheets and questions come later in the document than what they cover, so `last()` picks the
 * upper one of two equal names, as with the two presses of "Sign out".
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();

test('an app can still be changed when the chat that made it is deleted under it', async () => {
  const page = await app.open('/files');
  await button(page, /^Tide table/).click();
  await button(page, 'Edit with AI').click();
  await page.getByLabel('Ask AI to edit the app…').fill('Make it blue');
  // Deleted only after the wish is typed, so that sending it is what meets the missing chat.
  await app.dev('delete', { conversation: SEEDED_CHATS.steps });
  await button(page, 'Send').click();

  await page.getByText('That chat no longer exists').waitFor();
  await page.getByText('Improve this app').waitFor();
  // Nothing is typed again: "Make it blue" has to survive the failure and arrive as "Improve Tide
  // table: Make it blue".
  await button(page, 'Send').click();
  await page.getByText('Improve Tide table: Make it blue').last().waitFor();
  await page.getByText('It has a new heading and another colour now.').waitFor();
});

/** From the next page on, reports whether the microphone is on. */
async function watchMicrophone(page: Page) {
  await page.addInitScript(() => {
    const devices = navigator.mediaDevices;
    // Kept before the method is replaced, or the replacement would call itself. It needs `bind`,
    // since browsers reject the call without its object.
    const ask = devices.getUserMedia.bind(devices);
    const tracks: MediaStreamTrack[] = [];
    devices.getUserMedia = async (wanted) => {
      const stream = await ask(wanted);
      tracks.push(...stream.getTracks());
      return stream;
    };
    // Stopped tracks stay in the list but are "ended"; a single live one means that the microphone
    // is on.
    Reflect.set(window, 'isListening', () => tracks.some(({ readyState }) => readyState === 'live'));
  });
  return () => page.evaluate<boolean>('isListening()');
}

test('a call ends with the sign-out, and whoever comes next knows nothing of it', async () => {
  const page = await app.open('/');
  const isListening = await watchMicrophone(page);
  // An init script runs only when a page loads, so without this reload the microphone would not be
  // watched.
  await page.reload();
  await button(page, 'Voice').click();
  await button(page, 'Start').click();
  await button(page, 'Back to the chat').click();
  await button(page, 'Menu').click();
  await button(page, /Settings$/).click();
  await button(page, /^Account/).click();
  // The call must be seen running first; otherwise the later `false` would prove nothing.
  await becomes(isListening, true);

  await button(page, 'Sign out').click();
  await button(page, 'Sign out').click();
  await page.getByRole('tab', { name: 'Password Login' }).click();
  await becomes(isListening, false);
  await page.getByLabel('Username / phone / email').fill('cleo@example.com');
  await page.getByLabel('Password', { exact: true }).fill('password1');
  await button(page, 'Sign in').click();
  await button(page, 'Voice').waitFor();
  expect(await page.getByText('On a call').count()).toBe(0);
});
