/*
 * Drives the message box in a browser: attaching, pasting, mentioning, choosing a model, drafts
 * and the full-screen editor. The tests share one running app, and each opens pages of its own in
 * it. Most go from an action to a wait for what the page then shows, and only afterwards compare a
 * count or a value, because those reads do not wait by themselves.
 */
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp, TABLET } from './app';
import { becomes } from './becomes';
import { pasteFile } from './pasteFile';
import { PIXEL } from './pixel';
import { untilReplied } from './untilReplied';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 4000 }));
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * The page can hold more than one textarea; the last one in document order is taken.
 */
const input = (page: Page) => page.locator('textarea').last();

/**
 * Ends once each file has its Remove button. That shows it is listed in the message, not that its
 * upload succeeded: a test below calls this with an upload that is refused.
 */
async function attach(page: Page, ...names: string[]) {
  await button(page, 'Add attachment').click();
  // The wait has to be set up before the click that opens the chooser, or the event could pass
  // unheard. It is awaited only after that click.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Files').click();
  const files = names.map((name) => ({
    name,
    mimeType: name.endsWith('.png') ? 'image/png' : 'text/plain',
    buffer: name.endsWith('.png') ? PIXEL : Buffer.from(`This is ${name}`),
  }));
  await (await chooser).setFiles(files);
  for (const name of names) await button(page, `Remove ${name}`).waitFor();
}

test('files are attached, one is taken away, and the rest goes out with the message', async () => {
  const page = await app.open('/', { size: TABLET });
  await attach(page, 'plan.txt', 'boat.png', 'wrong.txt');
  await button(page, 'Remove wrong.txt').click();
  await button(page, 'Remove wrong.txt').waitFor({ state: 'detached' });
  await input(page).fill('Have a look at these');
  await input(page).press('Enter');
  await button(page, 'Remove plan.txt').waitFor({ state: 'detached' });
  // "This is plan.txt" has 16 characters, so 16 bytes; wrong.txt would have made 17.
  await page.getByText('TXT · 16 B').waitFor();
  await page.getByText('This machine has no model of its own').waitFor();
  await page.reload();
  await page.getByText('TXT · 16 B').waitFor();
  // One TXT label means that wrong.txt did not go along. The wait above comes first because
  // count() would also answer before the reloaded chat is drawn.
  expect(await page.getByText(/^TXT/).count()).toBe(1);
  expect(await button(page, 'Remove plan.txt').count()).toBe(0);
});

test('words that are sent as soon as a file was pasted go out with it', async () => {
  const page = await app.open('/', { size: TABLET });
  // A first exchange is finished beforehand, so that the second message goes into a chat that
  // already exists and already holds one reply.
  await untilReplied(page, async () => {
    await input(page).fill('Hello');
    await input(page).press('Enter');
  });
  await input(page).fill('What is this?');
  // Enter follows the paste at once, before the browser has copied the file.
  await input(page).evaluate((area) => {
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File(['text'], 'pasted.txt', { type: 'text/plain' }));
    area.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
    // Both events are dispatched in one synchronous run inside the page, so no promise callback of
    // the paste can come between them. Two separate Playwright calls would leave the page time to
    // finish reading the file.
    area.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
  });
  // nth counts from zero: nth(0) is the reply to "Hello", nth(1) the one to the message with the
  // file.
  await page.getByText('This machine has no model of its own').nth(1).waitFor();
  expect(await button(page, 'Remove pasted.txt').count()).toBe(0);
  await page.getByText('TXT · 4 B').waitFor();
});

test('a tap on a picture that was refused uploads it again', async () => {
  const page = await app.open('/', { size: PHONE });
  // The refusal must be in place before the file is attached, as the upload follows from
  // attaching.
  await app.dev('fail', { path: '/sandbox/*/files/upload', status: 400 });
  await attach(page, 'boat.png');
  await button(page, 'Upload boat.png again').tap();
  await button(page, 'Upload boat.png again').waitFor({ state: 'detached' });
  // The file itself has to stay attached; only the offer to upload it again goes away.
  expect(await button(page, 'Remove boat.png').count()).toBe(1);
});

test('an "@" offers what a message may use: by keys at a desk, by touch on a phone', async () => {
  const desk = await app.open('/', { size: TABLET });
  await input(desk).click();
  await desk.keyboard.type('Find boats on @reddit');
  await desk.getByLabel('Quick insert').getByText('Reddit').waitFor();
  // With the offers open, Enter takes the one for Reddit and does not send the message, which is
  // still in the field below.
  await desk.keyboard.press('Enter');
  await button(desk, 'Remove mention of Reddit').waitFor();
  await desk.keyboard.type('please');
  expect(await input(desk).inputValue()).toBe('Find boats on please');

  const phone = await app.open('/', { size: PHONE });
  await input(phone).tap();
  await phone.keyboard.type('@');
  await phone.getByLabel('Quick insert').getByText('YouTube').tap();
  await button(phone, 'Remove mention of YouTube').tap();
  await button(phone, 'Remove mention of YouTube').waitFor({ state: 'detached' });
  expect(await input(phone).inputValue()).toBe('');
});

test('another model is free to choose in a new chat, and asked about in a fresh one', async () => {
  const page = await app.open('/', { size: TABLET });
  // The button's name goes on with the current model, hence the pattern for its beginning only.
  const choose = async (name: string) => {
    await page.getByRole('button', { name: /^Choose model/ }).press('Enter');
    await page.getByRole('radio', { name }).click();
  };
  await choose('Opus');
  await input(page).fill('Hello');
  await untilReplied(page, () => input(page).press('Enter'));
  await choose('Auto');
  // The first choice went through without a question, as nothing had been said yet. After a reply
  // the same steps have to bring up this one.
  await page.getByText('Switch model?').waitFor();
  await button(page, 'Switch model').click();
  await page.getByRole('button', { name: /^Choose model.*Auto/ }).waitFor();
});

test('who chooses a model, a file or an incognito chat with the mouse types on in the message', async () => {
  const page = await app.open('/', { size: TABLET });
  await input(page).click();
  // Keys go to whatever has the focus. Waiting for a focused textarea first proves that the focus
  // came back by itself; no step here clicks into the field again.
  const typeOn = async (words: string) => {
    await page.locator('textarea:focus').waitFor();
    await page.keyboard.type(words);
  };
  await typeOn('One');
  // Chooses while the list is still sliding in.
  const held = await page.addStyleTag({ content: '* { animation-play-state: paused !important }' });
  await page.getByRole('button', { name: /^Choose model/ }).click();
  await page.getByRole('radio', { name: 'Opus' }).click();
  // Lets the animations run on, so that the list can finish and the rest of the test sees the page
  // as usual.
  await held.evaluate((style) => style.parentNode?.removeChild(style));
  await typeOn(' two');
  await attach(page, 'plan.txt');
  await typeOn(' three');
  await button(page, 'Start an incognito chat').click();
  await button(page, 'Turn off incognito').waitFor();
  await typeOn(' four');
  expect(await input(page).inputValue()).toBe('One two three four');
});

test('a message that was begun is there after a reload, with its files', async () => {
  const page = await app.open('/', { size: TABLET });
  await attach(page, 'notes.txt');
  await input(page).fill('Not finished yet');
  await page.reload();
  await button(page, 'Remove notes.txt').waitFor();
  // The field may be drawn before the draft is back in it, so a function is handed over instead of
  // a value read once.
  await becomes(() => input(page).inputValue(), 'Not finished yet');
});

test('what was typed last is there after its tab was closed at once', async () => {
  const page = await app.open('/', { size: TABLET });
  await input(page).fill('Typed');
  // By then the draft is stored.
  await page.waitForTimeout(2000);
  // Differs from the draft stored before, so an older copy that comes back is told apart from the
  // last words.
  await input(page).fill('Typed last');
  // Closing with runBeforeUnload lets the page run its leaving handlers and does not wait for the
  // end, so the close event is awaited separately, from before the call.
  const closed = page.waitForEvent('close');
  await page.close({ runBeforeUnload: true });
  await closed;
  // A new page in the same context shares the browser storage of the closed one.
  const next = await page.context().newPage();
  await next.goto(app.service.international);
  await becomes(() => input(next).inputValue(), 'Typed last');
});

test('the whole screen goes on where the caret was, takes pasted files, and leads back to the same place', async () => {
  const page = await app.open('/', { size: PHONE });
  await input(page).fill(Array(20).fill('line').join('\n'));
  // Filling leaves the caret at the end of the twenty lines; this takes it to the very start,
  // where "First " is then expected.
  await page.keyboard.press('Control+Home');
  await button(page, 'Full-screen editor').click();
  const editor = page.getByRole('dialog').getByRole('textbox');
  // Typing before the focus has moved into the dialog would go to the field behind it.
  await page.waitForFunction(() => document.activeElement?.closest('[role=dialog]'));
  await page.keyboard.type('First ');
  await pasteFile(editor, 'pasted.txt');
  await page.getByRole('dialog').getByRole('button', { name: 'Remove pasted.txt' }).waitFor();

  await page.goBack();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // The function runs in the page and cannot see variables from here, so the caret is passed in:
  // "First " has 6 characters, and the small field must take over at position 6.
  await page.waitForFunction((caret) => {
    const field = document.activeElement;
    return field instanceof HTMLTextAreaElement && field.selectionStart === caret;
  }, 'First '.length);
  await page.keyboard.type('second ');
  expect(await input(page).inputValue()).toMatch(/^First second line\n/);
});
