/*
 * Speaks into message fields in a browser and checks that the whole sentence arrives, whether
 * speaking ends by button, by Escape, by sending, on a broken connection or by a reload. One
 * running app serves all tests, and each test gets its page from app.open. The usual path is to
 * start with speak, end the recording in some way, and then poll with becomes, because the text
 * may come some time after the recording stops. The last three tests replace browser functions
 * within the page to observe the wake lock and to imitate a microphone that can't be used.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { storedInBrowser } from './browserTraces';
import { speak } from './speak';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/**
 * Exact, because Playwright otherwise accepts any button whose name merely contains the text.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('what is said stands in the message, and can be sent at once', async () => {
  const page = await app.open('/');
  const message = page.getByLabel('Ask or build anything…');
  // Text that is already there must stay, with the spoken sentence added after a space.
  await message.fill('Well:');
  await speak(page, 'Voice input');
  await button(page, 'Stop recording').click();
  await button(page, 'Voice input').waitFor();
  await becomes(() => message.inputValue(), 'Well: How many boats are in the harbour today?');

  await message.fill('');
  await speak(page, 'Voice input');
  // Escape ends the recording but doesn't discard it: the sentence must still arrive, here without
  // a space before it.
  await page.keyboard.press('Escape');
  await button(page, 'Voice input').waitFor();
  await becomes(() => message.inputValue(), 'How many boats are in the harbour today?');

  await message.fill('');
  await speak(page, 'Voice input');
  // Sent while the recording still runs, so sending has to stop it, wait for its text and leave
  // the field empty.
  await button(page, 'Send').click();
  await page.getByText('How many boats are in the harbour today?').first().waitFor();
  await becomes(() => message.inputValue(), '');
});

test('what is said while the server creates the chat is complete', async () => {
  const page = await app.open('/legal');
  // The delay of six seconds keeps the creation of the chat pending while speaking begins.
  await app.dev('fail', { path: '/conversations', method: 'POST', delayMs: 6000 });
  await page.goto(`${app.service.international}/chat/new?temp=1`);
  await speak(page, 'Voice input');
  // Matches an address such as chat/3f2a-, but not chat/new, so it waits for the created chat.
  await page.waitForURL(/chat\/[\da-f]+-/);
  // The recording must have outlived the change of address, or there would be no button to stop
  // it.
  await button(page, 'Stop recording').click({ timeout: 5000 });
  await becomes(
    () => page.getByLabel('Ask or build anything…').inputValue(),
    'How many boats are in the harbour today?',
  );
});

test('what is said to a friend on a line that breaks is whole once that is back, also for who looks elsewhere meanwhile', async () => {
  const page = await app.open('/friends');
  const openRoom = () => page.getByRole('button', { name: /^Cleo/ }).click();
  await openRoom();
  const message = page.getByLabel('Message…');
  await message.fill('Well:');
  await speak(page, 'Record audio');
  // Offline before the recording stops, so its text can't be fetched yet.
  await page.context().setOffline(true);
  await button(page, 'Stop recording').click();
  // Leaving the room and coming back shows that the recording doesn't depend on the room staying
  // open.
  await page.goBack();
  await openRoom();
  await page.getByText('recording kept').waitFor();
  // Read once rather than polled: the draft must be back by now, with nothing added to it.
  expect(await message.inputValue()).toBe('Well:');
  await page.context().setOffline(false);
  await becomes(() => message.inputValue(), 'Well: How many boats are in the harbour today?');
  await page.getByText('recording kept').waitFor({ state: 'hidden' });
});

test('what is being said when the page is loaded anew is kept, to a friend, too', async () => {
  for (const [address, start] of [
    ['/', 'Voice input'],
    ['/rooms/d1000000-0000-4000-8000-000000000002', 'Record audio'],
  ] as const) {
    const page = await app.open(address);
    await speak(page, start);
    // On a busy machine it takes a while until the first sound is stored.
    await becomes(async () => (await storedInBrowser(page)).includes('spoken:'), true);
    // Neither stopped nor sent, so what was stored in the browser is all that can bring the
    // recording back.
    await page.reload();
    // No error replaces the recording.
    await page.getByText(/^Recorded 0:\d\d$/).waitFor();
    await button(page, 'To text').click();
    await page.getByText('How many boats are in the harbour today?').first().waitFor();
    // The offer must go once it is used, or the same words could be added twice.
    await button(page, 'To text').waitFor({ state: 'hidden' });
  }
});

test('the screen stays on as long as somebody speaks', async () => {
  const page = await app.open('/');
  await button(page, 'Voice input').waitFor();
  await page.evaluate(() => {
    const { dataset } = document.documentElement;
    // A test can't see whether the screen stays lit, so this replacement notes each request and
    // release in an attribute of the root element.
    navigator.wakeLock.request = async () => {
      dataset.screen = 'on';
      const release = async () => {
        dataset.screen = 'off';
      };
      // An event target like the real lock, so that listeners can be attached to it.
      return Object.assign(new EventTarget(), {
        released: false,
        type: 'screen' as const,
        onrelease: null,
        release,
      });
    };
  });
  const screen = () => page.evaluate(() => document.documentElement.dataset.screen);
  await button(page, 'Voice input').click();
  // The attribute is unset at first, so "on" proves a request, and "off" below proves that this
  // very lock was released.
  await becomes(screen, 'on');
  await button(page, 'Stop recording').click();
  await becomes(screen, 'off');
});

test('who has blocked the microphone hears of it', async () => {
  const page = await app.open('/');
  await button(page, 'Voice input').waitFor();
  await page.evaluate(() => {
    // Both the permission query and the microphone request refuse, so the notice is due whichever
    // of them the app asks.
    navigator.permissions.query = async () =>
      Object.assign(new EventTarget(), { state: 'denied' }) as PermissionStatus;
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'));
  });
  await button(page, 'Voice input').click();
  await page.getByText('Microphone permission needed').waitFor();
});

test('who has no microphone hears of it', async () => {
  const page = await app.open('/');
  await button(page, 'Voice input').waitFor();
  await page.evaluate(() => {
    // The permission is still open here, so the failure comes from the missing device and must not
    // be reported as a lack of permission.
    navigator.permissions.query = async () =>
      Object.assign(new EventTarget(), { state: 'prompt' }) as PermissionStatus;
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotFoundError'));
  });
  await button(page, 'Voice input').click();
  await page.getByText('Voice input failed').waitFor();
});
