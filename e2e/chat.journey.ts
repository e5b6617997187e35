/*
 * Exchanges messages with the app and checks what must hold while a reply is written and after it:
 * it survives a reload, looks the same in two windows, does not jump, and can be quoted and
 * searched. Tests send with ask and mostly wait with settled, which returns once the reply has
 * ended and its words are visible exactly once. The running app is shared, while the writing speed
 * is set again before each test.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp, TABLET } from './app';
import { becomes } from './becomes';
import { requestAs } from './requestAs';
import { untilReplied } from './untilReplied';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 600 }));
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function ask(page: Page, text: string) {
  await page.getByLabel('Ask or build anything…').fill(text);
  await button(page, 'Send').click();
}

/** Waits for the end of the reply, which appears once. */
async function settled(page: Page, words: string) {
  // The words must come first. Before a reply begins there is no Stop button either, and the wait
  // below would be over at once.
  await page.getByText(words).first().waitFor();
  await button(page, 'Stop').waitFor({ state: 'detached' });
  expect(await page.getByText(words).filter({ visible: true }).count()).toBe(1);
}

test('a message gets its reply, and both are there after a reload', async () => {
  const page = await app.open('/');
  await ask(page, 'Boats, please');
  await settled(page, 'This machine has no model of its own');
  expect(await page.getByLabel('Ask or build anything…').inputValue()).toBe('');
  await page.reload();
  await settled(page, 'This machine has no model of its own');
  // The title, the message, and its quote in the reply.
  const words = page.getByText('Boats, please', { exact: true }).filter({ visible: true });
  await becomes(() => words.count(), 3);
});

test('on a wide screen, messages stand above the composer', async () => {
  const page = await app.open('/', { size: { width: 1280, height: 800 } });
  await ask(page, 'Boats');
  await settled(page, 'This machine has no model of its own');
  const reply = await page.getByText('This machine has no model of its own').boundingBox();
  const composer = await page.getByLabel('Ask or build anything…').boundingBox();
  // A distance of 12 pixels between the left edges passes. If neither box is found, 0 and 999 are
  // compared and the test fails.
  expect(Math.abs((reply?.x ?? 0) - (composer?.x ?? 999))).toBeLessThan(20);
});

test('a reload in the middle of a reply goes on with it, and a second window sees the same', async () => {
  const page = await app.open('/', { size: TABLET });
  await ask(page, 'demo slow');
  // Counting starts at 0, so this is the second line: the reply is under way but not finished when
  // the page reloads.
  await page.getByText('One more line, slowly.').nth(1).waitFor();
  await page.reload();
  await button(page, 'Stop').waitFor();
  // The fourth line was not awaited before the reload, so it shows that the reply went on.
  await page.getByText('One more line, slowly.').nth(3).waitFor();
  // The beginning of the reply may stand there once at most; a second one would mean that it was
  // started or shown again.
  expect(await page.getByText('Taking my time').count()).toBeLessThan(2);

  const other = await app.open(new URL(page.url()).pathname + new URL(page.url()).search);
  await other.getByText('One more line, slowly.').nth(3).waitFor();
  await button(page, 'Stop').click();
  // Stop was pressed in one window only, yet both must show the end.
  for (const window of [page, other]) await settled(window, 'The reply was interrupted.');
});

test('a name that is being typed stays when the chat gets a title meanwhile', async () => {
  const page = await app.open(`/chat/${SEEDED_CHATS.samples}`);
  await button(page, 'More').first().click();
  await button(page, 'Rename').click();
  const field = page.getByRole('textbox', { name: 'Rename' });
  await field.fill('Our boat');
  // The title is changed by a request past the page's own controls, as if it came from elsewhere
  // while the field is open.
  await requestAs(page, `/conversations/${SEEDED_CHATS.samples}`, { title: 'Boats in Lisbon' });
  // It is enough that the title is in the document, since it need not be visible while the name is
  // edited.
  await page.getByText('Boats in Lisbon').first().waitFor({ state: 'attached' });
  expect(await field.inputValue()).toBe('Our boat');
});

test('words selected in a reply are quoted with the next message', async () => {
  const page = await app.open('/');
  await ask(page, 'Boats');
  await settled(page, 'This machine has no model of its own');
  // The double click near the left edge selects "This". Extending by a word makes it "This
  // machine", the name of the quote that is awaited at the end.
  await page.getByText('This machine has no model of its own').dblclick({ position: { x: 10, y: 10 } });
  await button(page, 'Ask QEL AI').waitFor();
  // As with the selection handles of a phone.
  await page.evaluate(() => getSelection()?.modify('extend', 'forward', 'word'));
  await button(page, 'Ask QEL AI').click();
  // Typing goes to the focused element, so the composer must have the focus before the question is
  // typed.
  await page.locator('textarea:focus').waitFor();
  await page.keyboard.type('Which one?');
  await untilReplied(page, () => button(page, 'Send').click());
  await button(page, 'This machine').waitFor();
});

test('nothing moves when a reply ends', async () => {
  const page = await app.open('/');
  await ask(page, 'demo sources');
  // This is not awaited yet: the page records positions frame by frame while the test waits for
  // the reply below.
  const places = page.evaluate(async () => {
    const seen = new Set<number>();
    const hasEnded = () => document.querySelector('[aria-label="Copy"]') !== null;
    // The counter stays at 0 until the Copy button marks the end of the reply. Then 30 more frames
    // are watched, in which a late jump would show.
    for (let frames = 0; frames < 30; frames += hasEnded() ? 1 : 0) {
      const [message] = document.querySelectorAll('.selectable');
      if (message) seen.add(Math.round(message.getBoundingClientRect().top));
      await new Promise(requestAnimationFrame);
    }
    // The message first slides to its place.
    return [...seen].slice(-1).concat(seen.size);
  });
  await settled(page, 'Above 29 degrees they hardly grow.');
  // The set keeps each rounded position once. Tops of 300, 200, 200 and 120 give 120 as the last
  // new position and 3 as the count.
  const [last, count] = await places;
  await page.waitForTimeout(500);
  const now = await page.locator('.selectable').first().boundingBox();
  expect(Math.round(now?.y ?? 0)).toBe(last);
  expect(count).toBeLessThan(8);
});

test('words are found as they are read, far down in a long message, and stay marked', async () => {
  const page = await app.open('/');
  // With 80 paragraphs before and after them, the words are far from both ends and come into view
  // only by scrolling.
  const lines = Array.from({ length: 80 }, (_, line) => `Line ${line}`).join('\n\n');
  await ask(page, `${lines}\n\nThe **Bold** cell\n\n${lines}`);
  await settled(page, 'This machine has no model of its own');
  await button(page, 'More').click();
  await page.getByText('Search in Chat').click();
  await page.locator('input[aria-label="Search in Chat"]:focus').waitFor();
  // The search text differs in case and runs from bold into plain text, so it matches what is read
  // and not the Markdown that was sent.
  await page.keyboard.type('bold cell');
  await page.getByText('1 / 1').waitFor();
  const mark = () =>
    page.evaluate(() => {
      // Search hits are highlights registered with the browser, not elements, so no locator finds
      // them. With no highlight the result is an empty list, and the checks below fail.
      const [range] = CSS.highlights.get('search-hit') ?? [];
      return range instanceof Range ? [range.toString(), range.getBoundingClientRect().top] : [];
    });
  // The mark must still be there, and in view, several seconds after the hit was found.
  await page.waitForTimeout(6000);
  const [words, top] = await mark();
  expect(words).toBe('Bold cell');
  expect(top).toBeGreaterThan(60);
  expect(top).toBeLessThan(700);
});
