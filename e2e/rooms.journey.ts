/*
 * Tests the rooms in which friends write to each other: sending, retrying, attachments, quotes,
 * search and forwarding. Every test has its own app, so messages and ordered failures end with it.
 * Mostly one page plays Anna and a second, with Ben's account, shows what reached the other side.
 * Failures are set through app.dev once the room has loaded, or before it opens where the live
 * feed is concerned. The long room with Cleo has numbered cards, which tell the tests what part of
 * the history is drawn.
 */
import { CLEO } from '@service/account/seededAccounts';
import { roomMessageId } from '@service/rooms/roomMessageId';
import { SEEDED_ROOMS } from '@service/rooms/state';
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp } from './app';
import { becomes, comesToRest } from './becomes';
import { watchFor } from './browserTraces';
import { pasteFile } from './pasteFile';
import { speak } from './speak';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

const composer = (page: Page) => page.getByRole('textbox', { name: 'Message…' });
const message = (page: Page, text: string) => page.getByText(text, { exact: true });

async function write(page: Page, text: string) {
  await composer(page).fill(text);
  await page.getByRole('button', { name: 'Message', exact: true }).click();
}

test('friends write to each other, and what they wrote is there after a reload', async () => {
  const anna = await app.open('/', { size: PHONE });
  await anna.getByRole('button', { name: 'Menu' }).click();
  await anna.getByRole('button', { name: /^Ben/ }).first().click();
  await message(anna, 'I bring the bread.').waitFor();
  const ben = await app.open(`/rooms/${SEEDED_ROOMS.ben}`, { account: 'ben@example.com', size: PHONE });
  await message(ben, 'I bring the bread.').waitFor();

  await write(anna, 'And I the butter');
  await message(ben, 'And I the butter').waitFor();
  await write(ben, 'Perfect');
  await message(anna, 'Perfect').waitFor();
  // The reload waits until nothing is being sent any more, so the count below is about a confirmed
  // message.
  await anna.getByText('Sending…').waitFor({ state: 'detached' });

  // Left unsent on purpose: the draft has to be back in the field after the reload.
  await composer(anna).fill('Half a sentence');
  await anna.reload();
  await message(anna, 'Perfect').waitFor();
  expect(await message(anna, 'And I the butter').count()).toBe(1);
  await becomes(() => composer(anna).inputValue(), 'Half a sentence');
});

test('a message whose answer was lost is sent again, and is there once on both sides', async () => {
  const path = `/rooms/${SEEDED_ROOMS.ben}`;
  // Without the feed, only her own reads can tell that the message arrived.
  await app.dev('fail', { path: `${path}/stream`, status: 500, times: 1000 });
  const anna = await app.open(path, { size: PHONE });
  // The room must have loaded before its reads are made to fail, or there would be nothing to
  // write in.
  await message(anna, 'I bring the bread.').waitFor();
  await app.dev('fail', { path: `${path}/messages`, method: 'GET', status: 500, times: 1000 });
  // The message reaches the service but the answer is dropped. Anna's page can't know that and has
  // to offer a retry, which must not store the message twice.
  await app.dev('fail', { path: `${path}/messages`, method: 'POST', drop: 1 });
  await write(anna, 'Only once');
  await message(anna, 'Delivery not confirmed').waitFor();
  await anna.getByRole('button', { name: 'Retry' }).click();
  await message(anna, 'Delivery not confirmed').waitFor({ state: 'detached' });

  // Lifts the failures ordered above, so that Ben's page and the reloaded one can read the room
  // again.
  await app.dev('calm');
  const ben = await app.open(path, { account: 'ben@example.com', size: PHONE });
  await message(ben, 'Only once').waitFor();
  await anna.reload();
  await message(anna, 'Only once').waitFor();
  // Counts on both pages, as a double could be hidden on one side and show on the other.
  for (const page of [anna, ben]) expect(await message(page, 'Only once').count()).toBe(1);
});

test('a voice note that did not get through survives a reload, and plays on the other side', async () => {
  const path = `/rooms/${SEEDED_ROOMS.ben}`;
  const anna = await app.open(path, { size: PHONE });
  await message(anna, 'I bring the bread.').waitFor();
  // Refuses the recording itself, so the service doesn't have it. The retry after the reload can
  // succeed only if the page kept the sound.
  await app.dev('fail', { path: `${path}/attachments`, method: 'POST', status: 400 });
  await speak(anna, 'Record audio');
  await anna.getByRole('button', { name: 'Message', exact: true }).click();
  await message(anna, 'Delivery not confirmed').waitFor();
  await anna.reload();
  await message(anna, 'Delivery not confirmed').waitFor();
  await anna.getByRole('button', { name: 'Retry' }).click();
  await message(anna, 'Delivery not confirmed').waitFor({ state: 'detached' });

  const ben = await app.open(path, { account: 'ben@example.com', size: PHONE });
  // The recording is short: polling could miss its playing.
  const played = await watchFor(ben, ['Pause voice message']);
  // The watch has to be in place before this click, because the pause button may come and go
  // between two looks.
  await ben.getByRole('button', { name: 'Play voice message' }).click();
  await becomes(async () => played.length > 0, true);
});

test('a file that is pasted goes to the friend', async () => {
  const path = `/rooms/${SEEDED_ROOMS.ben}`;
  const anna = await app.open(path, { size: PHONE });
  await message(anna, 'I bring the bread.').waitFor();
  await pasteFile(composer(anna), 'route.txt');
  // The file must be attached before the message is sent; this button shows that it is.
  await anna.getByRole('button', { name: 'Remove route.txt' }).waitFor();
  await anna.getByRole('button', { name: 'Message', exact: true }).click();

  const ben = await app.open(path, { account: 'ben@example.com', size: PHONE });
  await ben.getByRole('button', { name: /^route/ }).waitFor();
});

test('a quote leads far back, older messages come in above, and news moves nothing', async () => {
  const room = SEEDED_ROOMS.cleo;
  const anna = await app.open(`/rooms/${room}`, { size: PHONE });
  await anna.getByText('Card 400 of').waitFor();
  // The number in the id counts from 0 and the cards from 1, so ":40" is the message that reads
  // "Card 41 of". The quote travels as JSON inside the message's own text.
  const quote = { mid: roomMessageId(CLEO, `${room}:40`), name: 'Cleo', text: 'That card' };
  const text = `<qelreply>${JSON.stringify(quote)}</qelreply>Do you remember?`;
  await app.dev('room-message', { room, text });
  await anna.getByText('That card').click();
  const card = anna.getByText('Card 41 of');
  await card.waitFor();
  // The jump to the card may still be moving, so its place is taken only once it has come to rest.
  const place = await comesToRest(() => card.boundingBox());
  await app.dev('room-message', { room, text: 'News' });
  await anna.waitForTimeout(1000);
  // Compares position and size exactly. News that arrives at the bottom must not shift what is
  // being read far above, not even by a pixel.
  expect(await card.boundingBox()).toEqual(place);

  await anna.mouse.move(200, 400);
  // A short turn and a pause come before the longer one, which gives older cards time to arrive
  // above the view.
  await anna.mouse.wheel(0, -100);
  await anna.waitForTimeout(1000);
  await anna.mouse.wheel(0, -400);
  await anna.getByText('Card 38 of').waitFor();
  await anna.getByRole('button', { name: 'Scroll to bottom' }).click();
  // "News" came in while the old cards were shown; the button has to lead from there to the newest
  // messages.
  await message(anna, 'News').waitFor();
});

test('earlier messages can be had without scrolling', async () => {
  const anna = await app.open(`/rooms/${SEEDED_ROOMS.cleo}`, { size: PHONE });
  await anna.getByText('Card 400 of').waitFor();
  const earlier = anna.getByRole('button', { name: 'Load earlier messages' });
  // Reached by focus alone, as with a keyboard. Focusing can scroll the button into view, hence
  // the wait for it to rest before Enter.
  await earlier.focus();
  await comesToRest(() => earlier.boundingBox());
  await anna.keyboard.press('Enter');
  // Fits cards 340 to 369. Being in the document is enough, since the older cards needn't be what
  // the screen shows.
  await anna
    .getByText(/Card 3[4-6]\d of/)
    .first()
    .waitFor({ state: 'attached' });
});

test('an old message is found, and goes on to another friend', async () => {
  const anna = await app.open(`/rooms/${SEEDED_ROOMS.cleo}`, { size: PHONE });
  await anna.getByText('Card 400 of').waitFor();
  await anna.getByRole('button', { name: 'More' }).first().click();
  await anna.getByRole('button', { name: 'Search chat history' }).click();
  // Written in lower case, it must still find "Card 39 of". The " of" keeps out cards 390 to 399.
  await anna.getByRole('textbox', { name: 'Search' }).fill('card 39 of');
  await anna.getByRole('button', { name: /Card 39 of/ }).click();
  await anna.getByRole('textbox', { name: 'Search' }).waitFor({ state: 'detached' });
  // The neighbouring card shows that the result opened within its history and not on its own.
  await anna.getByText('Card 40 of').waitFor();

  await anna.getByRole('button', { name: 'More' }).first().click();
  await anna.getByRole('button', { name: 'Select' }).click();
  await anna.getByRole('checkbox', { name: /^Card 39 of/ }).click();
  await anna.getByRole('button', { name: 'Share' }).click();
  await anna.getByRole('button', { name: 'Send to friend' }).click();
  await anna.getByRole('button', { name: 'Ben' }).click();
  await message(anna, 'Forwarded').waitFor();
  // The message field returns when picking is over, so the forwarding has left the room usable.
  await composer(anna).waitFor();

  const ben = await app.open(`/rooms/${SEEDED_ROOMS.ben}`, { account: 'ben@example.com', size: PHONE });
  await ben.getByText('Card 39 of').waitFor();
});

test('what is offered for words at the edge of the screen stays on it', async () => {
  const anna = await app.open(`/rooms/${SEEDED_ROOMS.ben}`, { size: { width: 320, height: 700 } });
  const text = message(anna, 'I bring the bread.');
  const { width, height } = (await text.boundingBox()) ?? { width: 0, height: 0 };
  // Aims 20 pixels from the text's right end at half its height, so the offer opens for words far
  // to the right on a narrow screen.
  await text.dblclick({ position: { x: width - 20, y: height / 2 } });
  const select = anna.getByRole('button', { name: 'Select', exact: true });
  await select.waitFor();
  // If the button has no box, 320 + 0 is not below 320 and the test fails, so a missing box can't
  // pass as one that fits.
  const { x, width: wide } = (await select.boundingBox()) ?? { x: 320, width: 0 };
  expect(x + wide).toBeLessThan(320);
  await select.click();
  // The message that the words belong to has to be ticked from the start.
  await anna.getByRole('checkbox', { name: /I bring the bread/, checked: true }).waitFor();
});
