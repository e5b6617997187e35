/*
 * Holds voice calls from start to end and checks what the user can do meanwhile: type, show the
 * camera, move to other chats, answer questions of a task and lose the line. Most tests start the
 * call with Voice, go back to the chat and wait for Mute, which shows that the call's controls are
 * there, before they say anything. The running app is shared, so a test that leaves its call open
 * or the line unplugged would pass that on to the next.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/** A full-screen call covers the chat, which has buttons of the same names. */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last();

async function say(page: Page, text: string) {
  await page.getByPlaceholder('Type a message').fill(text);
  await button(page, 'Send').click();
}

// Covers one call from its start to its transcript. What is said, typed and given as a task during
// the call must be found as messages after the reload.
test('a call is spoken, typed and shown, leads through other chats, and can be read afterwards', async () => {
  const page = await app.open('/');
  await button(page, 'Voice').click();
  await button(page, 'Start').click();
  // The fake microphone beeps, which counts as speech. "Done" is there only during a beep.
  await page.waitForFunction(() => {
    // Looking for the button and clicking it happen in one pass inside the page, so the beep
    // cannot end between the two. A pass without the button returns false and is repeated.
    const done = [...document.querySelectorAll<HTMLElement>('[aria-label="Done"]')].at(-1);
    done?.click();
    return done !== undefined;
  });
  await page.getByText('There are twelve boats').last().waitFor();
  await button(page, 'Turn camera on').click();
  const picture = page.locator('video');
  await picture.waitFor();
  // The picture must be as wide as the window, so it fills the screen from side to side.
  expect((await picture.boundingBox())?.width).toBe(page.viewportSize()?.width);
  await button(page, 'Back to the chat').click();
  await page.getByText('The AI sees what the camera sees').waitFor();
  const seen = page.getByText('I see a picture of 768').first();
  // Turns a timeout into false, so that a missing picture leads to another question instead of
  // failing the test.
  const isSeen = () =>
    seen.waitFor({ timeout: 8000 }).then(
      () => true,
      () => false,
    );
  // Each round leaves one more message in the chat. The number is kept because the transcript is
  // compared with it at the end.
  let asked = 0;
  // A slow camera has no picture at first.
  do {
    await page.waitForTimeout(1500);
    await say(page, 'What do you see?');
    asked += 1;
  } while (!(await isSeen()));

  await button(page, 'New conversation').click();
  await page.getByText('On a call').filter({ visible: true }).waitFor();
  // Takes the first match, whereas the button helper takes the last.
  await page.getByRole('button', { name: 'Back to call', exact: true }).first().click();
  await say(page, 'work Tell me more');
  const task = page.getByText('Tell me more', { exact: true }).first();
  await task.waitFor();
  await page.getByText('This machine has no model of its own').waitFor();
  await button(page, 'End').click();
  await button(page, 'Voice').waitFor();

  await page.reload();
  for (const words of ['How many boats are in the harbour today?', 'What do you see?', 'Tell me more'])
    await page.getByText(words, { exact: true }).first().waitFor();
  // If the camera needed two rounds, the question must stand there exactly twice: none lost, none
  // doubled by the reload.
  expect(await page.getByText('What do you see?', { exact: true }).filter({ visible: true }).count()).toBe(
    asked,
  );
});

test('the call can be seen and ended on every page and in the menu, also in large letters', async () => {
  const page = await app.open('/', { size: { width: 320, height: 640 } });
  // The size of the letters is written after the page has opened, so the reload is needed for the
  // page to start with it.
  await page.evaluate(() => localStorage.setItem('duriv.font.pref', 'large'));
  await page.reload();
  await button(page, 'Voice').click();
  await button(page, 'Back to the chat').click();
  await button(page, 'Mute').waitFor();
  // A text counts as cut when it sticks out of its parent above or below, or is wider than its own
  // box. With a frame from 12 to 40, a text from 10 to 30 is cut, since 10 is less than 12. A text
  // without a parent counts as cut, too.
  const isCut = (words: string) =>
    page
      .getByText(words, { exact: true })
      .last()
      .evaluate((text) => {
        const frame = text.parentElement?.getBoundingClientRect();
        const { top, bottom } = text.getBoundingClientRect();
        return !frame || top < frame.top || bottom > frame.bottom || text.scrollWidth > text.clientWidth;
      });
  expect([await isCut('Speaking · Tap to interrupt'), await isCut('End')]).toEqual([false, false]);

  await button(page, 'Menu').click();
  const menu = page.getByRole('dialog', { name: 'Menu' });
  await menu.getByRole('button', { name: 'End', exact: true }).waitFor();
  await menu.getByText('Files & creations').click();
  // The search is limited to the main part of the page, because the menu has call buttons of the
  // same names.
  await page.getByRole('main').getByRole('button', { name: 'Back to call', exact: true }).click();
  await button(page, 'Mute').waitFor();
  await button(page, 'Menu').click();
  await menu.getByText('Files & creations').click();
  const end = page.getByRole('main').getByRole('button', { name: 'End', exact: true });
  await end.click();
  await end.waitFor({ state: 'detached' });
});

test('what a task of the call asks back stands above the call', async () => {
  const page = await app.open('/');
  await button(page, 'Voice').click();
  await button(page, 'Back to the chat').click();
  await button(page, 'Mute').waitFor();
  await say(page, 'work demo ask');
  await button(page, 'Full screen').click();
  const card = page.getByRole('dialog', { name: 'Which way' });
  await card.getByText('Other…').click();
  await card.getByRole('textbox').fill('By bicycle');
  // Escape puts the card aside without an answer. The words typed so far must not be lost: they
  // move to a text box in the chat, from where they are sent.
  await page.keyboard.press('Escape');
  await card.waitFor({ state: 'detached' });
  await button(page, 'Back to the chat').click();
  // Both conditions must hold for the same element, so the words elsewhere in the chat do not
  // count.
  const begun = page.getByRole('textbox').and(page.locator(':text-is("By bicycle")'));
  await begun.waitFor();
  await button(page, 'Send').click();
  await begun.waitFor({ state: 'detached' });
  await button(page, 'End').click();
});

test('a task that waits for the user says so in other chats, and can be stopped', async () => {
  const page = await app.open('/');
  await button(page, 'Voice').click();
  await button(page, 'Back to the chat').click();
  await button(page, 'Mute').waitFor();
  // Measures anew at each call, so the place before the task and the place during it can be
  // compared.
  const placeOfMute = async () => (await button(page, 'Mute').boundingBox())?.x ?? 0;
  const before = await placeOfMute();
  await say(page, 'work demo ask');
  // The comparison makes sense only once Stop is there, because its arrival is what could push
  // Mute aside.
  await button(page, 'Stop').waitFor();
  // The mute button stays where it is while the user reaches for it.
  expect(await placeOfMute()).toBeCloseTo(before, 1);
  await button(page, 'New conversation').click();
  await button(page, 'Needs you').click();
  await button(page, 'Full screen').click();
  const card = page.getByRole('dialog', { name: 'Which way' });
  await card.getByText('Other…').click();
  await page.keyboard.press('Escape');
  await card.waitFor({ state: 'detached' });
  // Putting the card aside does not end the task, which goes on waiting until Stop is pressed.
  await button(page, 'Stop').click();
  await button(page, 'Back to the chat').click();
  await page.getByText('The reply was interrupted.').first().waitFor();
  await button(page, 'End').click();
});

test('so does what a page needs of the user', async () => {
  const page = await app.open('/');
  await button(page, 'Voice').click();
  await button(page, 'Back to the chat').click();
  await button(page, 'Mute').waitFor();
  await say(page, 'work demo page confirm');
  await button(page, 'Full screen').click();
  const card = page.getByRole('dialog').filter({ hasText: 'Renews two books until January 20 for €2.' });
  await card.getByRole('button', { name: 'Confirm action' }).click();
  await card.waitFor({ state: 'detached' });
  await button(page, 'Back to the chat').click();
  await page.getByText('Both are yours until January 20.').first().waitFor();
  await button(page, 'End').click();
});

test('a page that asks for two things asks for the second when the first is put aside', async () => {
  const page = await app.open('/');
  await button(page, 'Voice').click();
  await button(page, 'Back to the chat').click();
  await button(page, 'Mute').waitFor();
  await say(page, 'work demo form and code');
  await button(page, 'Full screen').click();
  // Without a name this matches whichever dialog is open. After the first Escape the same locator
  // therefore finds the second question.
  const card = page.getByRole('dialog');
  await card.getByLabel('Name on the card').click();
  await page.keyboard.press('Escape');
  const code = card.getByLabel('Verification code');
  await code.click();
  await page.keyboard.press('Escape');
  await code.waitFor({ state: 'detached' });
  await button(page, 'Back to the chat').click();
  await button(page, 'End').click();
});

test('Enter sends a form above the call', async () => {
  const page = await app.open('/');
  await button(page, 'Voice').click();
  await button(page, 'Back to the chat').click();
  await button(page, 'Mute').waitFor();
  await say(page, 'work demo form');
  await button(page, 'Full screen').click();
  const card = page.getByRole('dialog', { name: 'library.example.com needs a few details' });
  await card.getByLabel('Name on the card').click();
  // The keys go to whatever has the focus, so the field is clicked first.
  await page.keyboard.type('Anna');
  // The form is sent from its second field, which the test leaves empty.
  await card.getByLabel('New PIN').press('Enter');
  await card.waitFor({ state: 'detached' });
  await button(page, 'Back to the chat').click();
  await page.getByText('Your card is on its way.').first().waitFor();
  await button(page, 'End').click();
});

test('a line that breaks says so, and gives back what nobody heard', async () => {
  const page = await app.open('/');
  await button(page, 'Voice').click();
  await button(page, 'Back to the chat').click();
  await button(page, 'Mute').waitFor();
  // The words are typed but not sent, so they exist only in the call's field when the line breaks.
  await page.getByPlaceholder('Type a message').fill('Are you still there?');
  await app.unplug();
  await page.getByText('The voice call disconnected').waitFor();
  // The ordinary composer, known by its other placeholder, takes over the words once the call is
  // gone.
  expect(await page.getByPlaceholder('Ask or build anything…').inputValue()).toContain(
    'Are you still there?',
  );
  // The break belongs to the shared app and not to this page, so it is undone here.
  await app.plugIn();
  await button(page, 'Voice input').waitFor();
});
