/*
 * Tries out the message field: how it grows, which Enter sends, whether Send stays in view on a
 * low screen, and how files get in and out. Most tests use openComposer, which opens the gallery,
 * focuses the field and returns a function that measures it. Heights are compared with the field's
 * own height when empty, or with its upper limit.
 */
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp, TABLET } from './app';
import { becomes } from './becomes';
import { PIXEL } from './pixel';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

async function openComposer(size = TABLET) {
  const page = await app.open('/gallery', { size });
  await page.getByRole('button', { name: 'Composer', exact: true }).click();
  const field = page.getByPlaceholder('Ask or build anything…').first();
  await field.click();
  // Measures at each call, so the same function serves before and after a change.
  const height = async () => (await field.boundingBox())?.height;
  return { page, field, height };
}

const removes = (page: Page, name: string) => page.getByRole('button', { name: `Remove ${name}` }).first();

test('the field grows and shrinks with its text; Enter sends, but not the word of an input method', async () => {
  const { page, field, height } = await openComposer();
  const line = await height();
  await page.keyboard.type('one');
  await page.keyboard.press('Shift+Enter');
  await page.keyboard.type('two');
  // A second line must add 20 pixels to the empty field's height.
  await becomes(height, (line ?? 0) + 20);
  // Four presses in all are needed: three for "two" and one for the line break. Only then is the
  // field back to one line.
  await page.keyboard.press('Backspace');
  for (let i = 0; i < 3; i += 1) await page.keyboard.press('Backspace');
  await becomes(height, line);

  await field.fill(Array(40).fill('line').join('\n'));
  // Forty lines of 20 pixels would need about 800, but the field stops growing at 180 and scrolls.
  await becomes(async () => Math.round((await height()) ?? 0), 180);
  // While an input method composes a word, Enter accepts that word. The event is made by hand to
  // set isComposing, and the text must stay in the field; the ordinary Enter after it sends.
  await field.evaluate((area) =>
    area.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', isComposing: true, bubbles: true })),
  );
  expect(await field.inputValue()).toContain('line');
  await page.keyboard.press('Enter');
  await becomes(() => field.inputValue(), '');
  await becomes(height, line);
});

test('the keyboard of a phone has a key that sends', async () => {
  const { page, field } = await openComposer(PHONE);
  expect(await field.getAttribute('enterkeyhint')).toBe('send');
  await page.keyboard.type('one');
  await page.keyboard.press('Enter');
  await becomes(() => field.inputValue(), '');
});

test('above the keyboard of a small phone, neither a menu nor a long message with a file hides the buttons', async () => {
  // This is the height that remains above the keyboard, so everything the user needs must fit into
  // 340 pixels.
  const height = 340;
  const page = await app.open('/', { size: { width: 360, height } });
  const field = page.getByLabel('Ask or build anything…');
  // Gives the lower edge of the Send button. At y 290 and 40 high it ends at 330, which is within
  // 340.
  const footOfSend = async () => {
    const box = await page.getByRole('button', { name: 'Send' }).boundingBox();
    return (box?.y ?? height) + (box?.height ?? 0);
  };
  // The @ opens a menu, which takes room from the composer.
  await field.fill('@');
  await page.getByText('YouTube').first().waitFor();
  await becomes(async () => (await footOfSend()) <= height, true);
  await field.fill('line\n'.repeat(20));
  await page.getByRole('button', { name: 'Add attachment' }).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Files' }).click();
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: PIXEL });
  await removes(page, 'a.png').waitFor();
  await becomes(async () => (await footOfSend()) <= height, true);
});

test('files are chosen, pasted and dropped, and taken away again', async () => {
  const { page, field } = await openComposer();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Add attachment' }).first().click();
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: PIXEL });
  await removes(page, 'a.png').waitFor();

  // Builds a paste or drop inside the page, since it needs the browser's own DataTransfer. The
  // result is that of dispatchEvent: false if a listener prevented the default, true if the event
  // was left to the browser.
  const give = (kind: 'paste' | 'drop', name: string, text = '') =>
    field.evaluate(
      (area, [type, fileName, words]) => {
        const data = new DataTransfer();
        data.items.add(new File(['text'], fileName, { type: 'text/plain' }));
        // Text beside the file makes the data look like copied table cells. Such a paste must be
        // left to the browser, so its result is true.
        if (words) for (const format of ['text/plain', 'text/html']) data.setData(format, words);
        const event =
          type === 'paste'
            ? new ClipboardEvent(type, { clipboardData: data, bubbles: true, cancelable: true })
            : new DragEvent(type, { dataTransfer: data, bubbles: true, cancelable: true });
        return area.dispatchEvent(event);
      },
      [kind, name, text] as const,
    );
  // The app handles both instead of the browser.
  expect(await give('paste', 'b.txt')).toBe(false);
  await removes(page, 'b.txt').waitFor();
  expect(await give('drop', 'c.txt')).toBe(false);
  await removes(page, 'c.txt').waitFor();
  // Cells copied from a table bring a picture of themselves.
  expect(await give('paste', 'table.png', 'A table')).toBe(true);

  await removes(page, 'a.png').click();
  // The locator goes by the file's name, so b.txt and c.txt may stay while a.png must go.
  await removes(page, 'a.png').waitFor({ state: 'detached' });
});
