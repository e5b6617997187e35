/*
 * Reads a long chat by wheel, by search and by an address that names a message, and checks that
 * the lines hold their place while older ones load. scrollUp measures one step, and the first test
 * repeats it up to the first message. All tests share one app and one chat, so the question that
 * the first test adds stays for the second.
 */
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp } from './app';
import { comesToRest } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const DIARY = 'c0000000-0000-4000-8000-000000000002';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function openDiary() {
  const page = await app.open(`/chat/${DIARY}`);
  await page.getByText('Number 150:').waitFor();
  // Wheel events go to what is under the mouse, so it must be over the list before scrollUp is
  // called.
  await page.mouse.move(PHONE.width / 2, PHONE.height / 2);
  return page;
}

/** Scrolls up by this distance, and returns how far the line in the middle of the screen has moved. */
async function scrollUp(page: Page, by: number): Promise<number> {
  // Starts half the distance above the middle, so the line ends as far below it and stays on the
  // screen: with 300 it goes from 150 px above to 150 px below.
  const middle = [PHONE.width / 2, PHONE.height / 2 - by / 2] as const;
  // On a slow machine, older messages load only when the loaded ones end.
  const list = await page.waitForFunction(
    ([x, y, room]) => {
      // Climbs to the first element that can still scroll up by the whole distance. Without one
      // the result is null, and the wait tries again until older messages have made room.
      let part = document.elementFromPoint(x, y);
      while (part && part.scrollTop < room) part = part.parentElement;
      return part;
    },
    [...middle, by] as const,
  );
  // Holds on to the element itself, since another one is at this point after scrolling.
  const line = await page.evaluateHandle(([x, y]) => document.elementFromPoint(x, y), middle);
  const place = () => line.evaluate((element) => element?.getBoundingClientRect().top ?? Number.NaN);
  const before = await place();
  await page.mouse.wheel(0, -by);
  const isAtTop = () => list.evaluate((element) => element?.scrollTop === 0);
  // The wheel takes effect later, so this waits until the line moves, or stops at the top, where
  // it can't.
  while ((await place()) === before && !(await isAtTop())) await page.waitForTimeout(20);
  // Older rows that are added above may move the line once more.
  return (await comesToRest(place, 100)) - before;
}

test('a chat is read back to its first message, without a jump, and followed again at its end', async () => {
  const page = await openDiary();
  const first = page.getByText('What goes with leeks? (1)', { exact: true });
  const moves: number[] = [];
  // At most 100 steps of 300 px. If older rows pushed the line by 40 px, a step would measure 340
  // and fail the check below.
  while (!(await first.count()) && moves.length < 100) moves.push(await scrollUp(page, 300));
  // A busy machine may show the top of the loaded messages before older ones come: nothing moves then.
  expect(new Set(moves.map(Math.round).filter((move) => move !== 0))).toEqual(new Set([300]));

  await button(page, 'Scroll to bottom').click();
  await page.getByText('Number 150:').waitFor();
  await button(page, 'Scroll to bottom').waitFor({ state: 'detached' });
  await app.dev('say', { conversation: DIARY, text: 'And with quinces?' });
  await page.getByText('This machine has no model of its own').waitFor();
  await button(page, 'Scroll to bottom').waitFor({ state: 'detached' });
});

test('words are found in a chat, and a message far back is gone to from outside', async () => {
  const page = await openDiary();
  await button(page, 'More').click();
  await button(page, 'Search in Chat').click();
  // Typing goes to whatever has the focus, so the field must have it first.
  await page.locator('input[aria-label="Search in Chat"]:focus').waitFor();
  await page.keyboard.type('trout');
  // Two hits are loaded, the others are only on the server.
  await page.getByText('29 / 30').waitFor();
  await page.getByText('What goes with trout? (145)').waitFor();
  await button(page, 'Previous match').click();
  // The hits follow the numbers in steps of five: 29 is at 145, 28 at 140 and 27 at 135.
  await page.getByText('28 / 30').waitFor();
  await page.getByText('What goes with trout? (140)').waitFor();
  await button(page, 'All matches, 28 / 30').click();
  await page.getByPlaceholder('Search', { exact: true }).fill('patience');
  await page
    .getByRole('button', { name: /…butter, salt and a little patience/ })
    .first()
    .waitFor();
  await page.getByPlaceholder('Search', { exact: true }).fill('trout');
  await page.getByRole('button', { name: 'What goes with trout? (135)' }).click();
  await page.getByRole('heading', { name: 'Search in Chat' }).waitFor({ state: 'detached' });
  await page.getByText('27 / 30').waitFor();
  await page.getByText('What goes with trout? (135)').waitFor();
  await page.keyboard.press('Escape');
  await button(page, 'More').waitFor();

  // Asks the server for the id of an old message, with the session that the page keeps in its
  // storage.
  const answer = await page.evaluate(async (chat) => {
    const headers = { Authorization: `Bearer ${localStorage.getItem('duriv.session.access')}` };
    const found = await fetch(`/api/conversations/search?query=(7)&conversation_id=${chat}`, { headers });
    return found.json();
  }, DIARY);
  const reports: { active: boolean }[] = [];
  // Listens before the page opens, so no early report is missed.
  page.on('request', (request) => {
    if (request.url().endsWith('/push/chat-view')) reports.push(request.postDataJSON());
  });
  await page.goto(`${app.service.international}/search-chat/${DIARY}?focusMsg=${answer[0].message_id}`);
  await page.getByText('What goes with plums? (7)').waitFor();
  // Only the part around the old message may be loaded, not the newest one.
  expect(await page.getByText('Number 150:').count()).toBe(0);
  await page.waitForURL((url) => !url.searchParams.get('focusMsg'));
  // A report that must not come can't be waited for, so it gets 300 ms in which to show up.
  await page.waitForTimeout(300);
  // The newest message, which hasn't been seen, doesn't count as read.
  expect(reports.some(({ active }) => active)).toBe(false);
});
