/*
 * Works with the list of chats and projects, which is a drawer on a phone and a sidebar on a
 * tablet. The tests open and close it, change chats through the menus of their rows, and check
 * what happens when the server refuses or a list can't be read. An app is started before each test
 * and closed after it, since several tests rename or delete the same chats. The helpers build on
 * one another: openMenu presses a row for long, choose picks an entry from the menu, and rename
 * continues from there.
 */
import { SEEDED_PROJECTS } from '@service/projects/seedIds';
import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP, PHONE, type RunningApp, runApp, TABLET } from './app';
import { becomes } from './becomes';
import { reloadOnceStored } from './browserTraces';
import { failUntilTapped } from './failUntilTapped';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first();
/**
 * Only the beginning has to match, because the name of a row can go on after its title.
 */
const thread = (page: Page, title: string) =>
  page.getByRole('button', { name: new RegExp(`^${title}`) }).first();

async function openMenu(page: Page, title: string) {
  const row = thread(page, title);
  await row.scrollIntoViewIfNeeded();
  // Held for a second, which counts as a long press and opens the menu; a short click would open
  // the chat.
  await row.click({ delay: 1000 });
}

async function choose(page: Page, title: string, item: string) {
  await openMenu(page, title);
  // The last match, since the same name may also stand on the page behind the menu.
  await page.getByRole('button', { name: item }).last().click();
}

async function rename(page: Page, title: string, newTitle: string) {
  await choose(page, title, 'Rename');
  const field = page.getByRole('textbox', { name: 'Rename' });
  await field.fill(newTitle);
  await field.press('Enter');
}

async function confirmDeletion(page: Page, question: string) {
  // The question has to be there first, or the last Delete could still be the entry of the menu.
  await page.getByText(question).waitFor();
  await page.getByRole('button', { name: 'Delete' }).last().click();
}

/**
 * Sends raw touch events through the DevTools protocol, which only Chromium offers. The returned
 * function keeps the height y and varies x; without x the list of points is empty, as the end of a
 * touch requires.
 */
async function finger(page: Page, y: number) {
  const device = await page.context().newCDPSession(page);
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    device.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y }] });
}

/** A touch gesture: dragging with the mouse would select text. */
async function swipe(page: Page, from: number, to: number) {
  const touch = await finger(page, 500);
  await touch('touchStart', from);
  // The first move follows at once, so that a slow machine sees no long press.
  await touch('touchMove', from + Math.sign(to - from) * 20);
  // Many small moves instead of one jump: from 250 to 20 each step covers about 9.6 pixels, and
  // step 24 lands exactly on 20.
  for (let step = 1; step <= 24; step += 1) await touch('touchMove', from + ((to - from) * step) / 24);
  await touch('touchEnd');
}

test('a menu that a finger has opened stays when the finger lets go', async () => {
  const page = await app.open('/');
  await button(page, 'Menu').click();
  const row = thread(page, 'One of everything');
  // Waits until the row stands still.
  await row.click({ trial: true });
  // The finger goes to the middle of the row. A row without a box would give zeros instead of an
  // error here.
  const { y = 0, height = 0 } = (await row.boundingBox()) ?? {};
  const touch = await finger(page, y + height / 2);

  await touch('touchStart', 100);
  // Focus inside the dialog shows that the menu is open while the finger still rests on the
  // screen.
  await page.getByRole('dialog').locator(':focus').waitFor();
  // Letting go must neither close the menu nor press what lies under the finger.
  await touch('touchEnd');
  await page.getByRole('button', { name: 'Rename' }).click();
  await page.getByRole('textbox', { name: 'Rename' }).waitFor();
});

test('the drawer comes and goes by button, swipe, Escape and a tap beside it', async () => {
  const page = await app.open('/');
  const places = button(page, 'Files & creations');
  // Waits until the drawer's content has left the document, not just until it is out of view.
  const isGone = () => places.waitFor({ state: 'detached' });

  await button(page, 'Menu').click();
  await places.waitFor();
  await page.keyboard.press('Escape');
  await isGone();

  await button(page, 'Menu').click();
  // Waits until the row stands still.
  await places.click({ trial: true });
  // Finds the folder only in the given state, so waiting for it also checks that state.
  const boat = (expanded: boolean) => page.getByRole('button', { name: /^Boat$/, expanded });
  // Closed, opened, closed again: the folder ends closed, which the check after the swipe relies
  // on.
  await boat(false).press('Enter');
  await boat(true).press('Enter');
  await boat(false).waitFor();
  await swipe(page, 250, 20);
  await isGone();

  await button(page, 'Menu').click();
  await places.waitFor();
  // The swipe that began on this row must not press it.
  await boat(false).waitFor();
  await places.click({ trial: true });
  // Ten pixels from the right edge, beside the drawer.
  await page.mouse.click(PHONE.width - 10, 400);
  await isGone();

  // Opened again while it still closes, as soon as the focus is back on the button.
  await button(page, 'Menu').click();
  await places.click({ trial: true });
  await page.keyboard.press('Escape');
  // Enter goes to whatever has the focus, so that has to be the Menu button by then.
  await button(page, 'Menu').and(page.locator(':focus')).waitFor();
  await page.keyboard.press('Enter');
  // The trial click needs a row that stands still, so it fails if the interrupted closing still
  // takes the drawer away.
  await places.click({ trial: true });

  await thread(page, 'One of everything').click();
  await isGone();
  await page.getByRole('heading', { name: 'One of everything' }).waitFor();
});

test('the folder of the open project opens by itself, but not again once it was closed', async () => {
  const page = await app.open(`/project?id=${SEEDED_PROJECTS[2]}`);
  const folder = (expanded: boolean) => page.getByRole('button', { name: /^Boat$/, expanded });
  await button(page, 'Menu').click();
  await folder(true).click();
  await folder(false).waitFor();
  await page.keyboard.press('Escape');
  // The drawer must be gone before it is opened again; otherwise the checks below could still find
  // the old one.
  await folder(false).waitFor({ state: 'detached' });
  await button(page, 'Menu').click();
  await button(page, 'Files & creations').waitFor();
  await folder(false).waitFor();
});

test('the sidebar stands beside the content on a wide screen, and can be hidden', async () => {
  const page = await app.open('/', { size: TABLET });
  const places = button(page, 'Files & creations');
  await places.click();
  await page.waitForURL('**/files');
  // Unlike the drawer, the sidebar must remain after it has led to another page.
  await places.waitFor();

  // Each of several quick clicks navigates, and a second click on the same row does nothing.
  const heading = (title: string) => page.getByRole('heading', { name: title, level: 1 }).waitFor();
  await thread(page, 'Scout').click();
  // If the second click added an entry of its own to the history, going back would show Ledger
  // again instead of Scout.
  await thread(page, 'Ledger').dblclick();
  await heading('Ledger');
  await page.goBack();
  await heading('Scout');

  await places.click();
  await button(page, 'Hide sidebar').click();
  await places.waitFor({ state: 'detached' });
  await button(page, 'Show sidebar').click();
  await places.waitFor();
});

test('a change of a chat shows at once, and is taken back when the server refuses it', async () => {
  const page = await app.open('/', { size: TABLET });
  /** Refuses the next request only after its optimistic change was seen. */
  const refuseOnceSeen = (method: string, status: number, seen: () => Promise<void>) =>
    page.route('**/api/conversations/*', async (route) => {
      // Other methods on the same address pass on untouched.
      if (route.request().method() !== method) return route.fallback();
      // The answer is held back until the change is on the screen, so a quick refusal can't hide
      // that it was shown early.
      await seen();
      await route.fulfill({ status, body: '{}' });
      // Removed after one refusal, so that later requests reach the server and the next call can
      // set its own condition.
      await page.unroute('**/api/conversations/*');
    });

  await refuseOnceSeen('PUT', 500, () => thread(page, 'Wind and rain').waitFor());
  await rename(page, 'Dinner on Friday', 'Wind and rain');
  await page.getByText('Service unavailable').waitFor();
  await thread(page, 'Wind and rain').waitFor({ state: 'detached' });

  await choose(page, 'One of everything', 'Delete');
  // Set up between the menu and the confirmation, because the request is sent only after the
  // latter.
  await refuseOnceSeen('DELETE', 400, () => thread(page, 'One of everything').waitFor({ state: 'detached' }));
  await confirmDeletion(page, 'Delete chat?');
  await page.getByText('Failed to delete').waitFor();
  // The row vanished before the refusal and must now be back.
  await thread(page, 'One of everything').waitFor();
});

test('chats are renamed, pinned, filed and deleted, and folders stay open', async () => {
  const page = await app.open('/', { size: TABLET });
  await rename(page, 'One of everything', 'A bit of all');
  await choose(page, 'A bit of all', 'Pin');
  await choose(page, 'A bit of all', 'Add to project');
  await page.getByText('Choose a project').waitFor();
  // Listens before the click so as not to miss the answer. The reload below must not come before
  // the server has filed the chat.
  const filed = page.waitForResponse('**/project');
  // Boat is both a folder in the sidebar and a choice in the dialog; the last one is the choice.
  await page.getByRole('button', { name: 'Boat' }).last().click();
  await filed;
  await reloadOnceStored(page);

  // Nobody opens the folder after the reload, so its open state must have been stored.
  await page.getByRole('button', { name: /^Boat$/, expanded: true }).waitFor();
  await thread(page, 'A bit of all').waitFor();

  // Select also picks the chat it was chosen on, so one more checkbox makes two.
  await choose(page, 'A bit of all', 'Select');
  await page.getByRole('checkbox', { name: /^Dinner on Friday/ }).click();
  await page.getByText('2 selected').waitFor();
  // Just one of the two deletions fails, hence the (1) in the message at the end.
  await app.dev('fail', { path: '/conversations/*', method: 'DELETE', times: 1, status: 500 });
  await button(page, 'Delete').click();
  await page.getByText('Shared chats are deleted for everyone in them.').waitFor();
  await confirmDeletion(page, 'Delete the selected chats (2)?');
  await page.getByText("Some couldn't be deleted (1). Try again.").waitFor();
});

test('nobody leaves a chat by a slip of the finger', async () => {
  const page = await app.open('/', { size: TABLET });
  // Limited to the dialog, because a button outside it may have the same name.
  const answer = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click();
  await choose(page, 'Route through the Alps', 'Leave chat');
  await page.getByText('Leave this chat?').waitFor();
  await answer('Cancel');
  // Still there after Cancel; this time the way leads through the menu of the open chat.
  await thread(page, 'Route through the Alps').click();
  await button(page, 'More').click();
  await button(page, 'Leave chat').click();
  await page.getByText('Leave this chat?').waitFor();
  await answer('Leave chat');
  await thread(page, 'Route through the Alps').waitFor({ state: 'detached' });
});

test('a chat that is deleted while open does not come back with the back button', async () => {
  const page = await app.open('/', { size: TABLET });
  await thread(page, 'One of everything').click();
  await page.getByRole('heading', { name: 'One of everything' }).waitFor();
  await choose(page, 'One of everything', 'Delete');
  const deleted = page.waitForResponse((answer) => answer.request().method() === 'DELETE');
  await confirmDeletion(page, 'Delete chat?');
  await page.getByRole('heading', { name: 'New conversation' }).waitFor();
  // Going back before the server has deleted the chat could still find it there.
  await deleted;
  await page.goBack();
  await page.getByText('That chat no longer exists. Started a new one.').waitFor();
});

test('chats that could not be read are asked for again by a tap', async () => {
  // The init script takes effect from the next navigation on, and the route must stand before the
  // first request. So the app is loaded only after both are in place.
  const page = await app.open(PAGE_WITHOUT_APP, { size: TABLET });
  // After a refusal the app waits for a tap on Retry.
  await failUntilTapped(page, '**/threads?*', (route) => route.fulfill({ status: 400 }));
  await page.goto(app.service.international);
  // This tap also sets the mark that lets the requests through, so the retry succeeds.
  await button(page, /Retry/).click();
  await thread(page, 'One of everything').waitFor();
});

test('the menu reads on when somebody nears its end, not whenever it opens', async () => {
  const page = await app.open('/');
  const asked: string[] = [];
  page.on('request', (request) => {
    // Notes how many rows each request asks for; the larger number, 200, is the sign of reading
    // on.
    if (/\/threads\?/.test(request.url())) asked.push(new URL(request.url()).searchParams.get('limit') ?? '');
  });
  // Several rounds, because a mistaken reading on might not happen at the first opening.
  for (let round = 0; round < 3; round += 1) {
    await button(page, 'Menu').click();
    await thread(page, 'One of everything').waitFor();
    // By then the rows below the fold are drawn, too.
    await page.waitForTimeout(1000);
    await page.keyboard.press('Escape');
    await thread(page, 'One of everything').waitFor({ state: 'detached' });
  }
  expect(asked).not.toContain('200');

  await button(page, 'Menu').click();
  await thread(page, 'One of everything').hover();
  // Scrolls again at each try, since a single turn of the wheel may not reach the end of the list.
  await becomes(async () => {
    await page.mouse.wheel(0, 2000);
    return asked.includes('200');
  }, true);
});
