/*
 * Operates a remote browser through its picture in the app and checks the result on the service's
 * side. Points on the remote page are converted to the screen with placeOf, and browserShows then
 * asks the service until the remote page has reached the expected state. Around this, the tests
 * cover forms answered beside the page, saved cards and logins, and computers lent by another
 * user. They share one running app, so control that is taken on a lent computer matters to the
 * tests after it.
 */
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp } from './app';
import { comesToRest } from './becomes';
import { requestAs } from './requestAs';
import { screenPicture } from './screenPicture';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/**
 * For a string the whole name must match. A regular expression is matched as written, so it
 * carries its own anchors.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

type Browser = { url: string; texts: Record<string, string>; controlling: boolean };
/**
 * Asks the service and not the page, so it proves that an action arrived in the remote browser and
 * was not merely drawn.
 */
async function browserShows(isSo: (browser: Browser) => boolean) {
  for (let looks = 0; ; looks += 1) {
    const browser: Browser = await (await fetch(`${app.service.international}/dev/browser`)).json();
    if (isSo(browser)) return;
    // With 100 ms between looks, this gives up after about a minute and reports the last state,
    // which tells more than a bare timeout.
    if (looks > 600) throw new Error(`The browser shows ${JSON.stringify(browser)}`);
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

async function ask(page: Page, prompt: string) {
  await page.getByLabel('Ask or build anything…').fill(prompt);
  await button(page, 'Send').click();
}

/** Converts a pixel of the remote page into a point on the screen. */
async function placeOf(page: Page, x: number, y: number) {
  const box = await comesToRest(() => screenPicture(page));
  // The remote page measures 1280 by 800. If its picture starts at 10 and is 640 wide, x 320
  // becomes 10 + 0.25 × 640 = 170.
  return { x: box.left + (x / 1280) * box.width, y: box.top + (y / 800) * box.height };
}

test('the user does what only a human can, fills in a form, and the reply goes on', async () => {
  const page = await app.open('/');
  await ask(page, 'demo cloud computer waits');
  await page.getByText('Your help is needed').waitFor();
  await button(page, 'Take control').click();
  await page.waitForURL(/browser/);
  // The assistant's words are marked as such above the remote page.
  await page.getByText('The AI writes:').waitFor();
  await page.getByText('take the boat to its quay').waitFor();
  await browserShows(({ controlling }) => controlling);

  // Both ends are worked out before the button goes down, so nothing delays the drag once it has
  // begun.
  const [from, to] = [await placeOf(page, 465, 240), await placeOf(page, 850, 240)];
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  // The way is split into 30 moves, so the remote page gets a drag with points between and not a
  // single jump.
  await page.mouse.move(to.x, to.y, { steps: 30 });
  await page.mouse.up();
  await browserShows(({ url }) => url.endsWith('/berths'));

  await button(page, /^Dever EZ/).click();
  await page.getByLabel('Enter a URL').fill('harbour.example.com/order');
  await page.keyboard.press('Enter');
  await browserShows(({ url }) => url.endsWith('/order'));
  const field = await placeOf(page, 640, 190);
  await page.mouse.click(field.x, field.y);
  // The keys pass through the picture to the remote field, so the text is looked up in what the
  // service reports.
  await page.keyboard.type('Seagull');
  await browserShows(({ texts }) => texts.boat === 'Seagull');

  await button(page, 'Hand back').click();
  // The page stays open to watch: the assistant goes on by itself.
  await browserShows(({ controlling, url }) => !controlling && url.endsWith('/berths'));
  // In landscape there is no header with the page's host.
  await page.setViewportSize({ width: 740, height: 360 });
  await page.getByText(/^harbour\.example\.com · /).waitFor();
  await button(page, 'Back').click();
  await page.getByText('Berth 12 is free until Sunday.').waitFor();
});

test('what a page asks for can be answered beside it, and the chat knows', async () => {
  const chat = await app.open('/');
  await ask(chat, 'demo form');
  await chat.getByLabel('Name on the card').waitFor();
  // A page of the same context shares its cookies and storage with the chat, so it belongs to the
  // same user.
  const page = await chat.context().newPage();
  await page.goto(`${app.service.international}/browser`);
  await page.getByLabel('Name on the card').fill('Anna');
  await button(page, 'Order card').click();
  await browserShows(({ texts }) => texts.name === 'Anna');
  await chat.getByText('Filled in on library.example.com').waitFor();
  await chat.getByText('Your card is on its way.').waitFor();
  await page.getByLabel('Name on the card').waitFor({ state: 'detached' });
});

test('a card that is refused can be mended, is not lost by a tap on Back, and is saved then', async () => {
  const page = await app.open('/computers');
  await page.getByText('Logins & passwords').click();
  await page.getByText('Add a card').click();
  // The last digit breaks the card checksum: the digits add up to 79, which is no multiple of 10.
  // The number entered later adds up to 60 and passes.
  await page.getByLabel('Card number').fill('4242 4242 4242 4241');
  await page.getByLabel('Expiry').fill('01/49');
  await button(page, 'Save').click();
  await page.getByText('Please check: Card number').waitFor();
  await page.getByLabel('Card number').fill('5555 5555 5555 4444');
  await page.goBack();
  await page.getByText('Discard changes?').waitFor();
  // Cancel keeps the form with its corrected number, which is why Save works right after it.
  await button(page, 'Cancel').click();
  await button(page, 'Save').click();
  await page.getByText('Mastercard •••• 4444 · 01/49').waitFor();
  expect(await page.getByText('Add a card').count()).toBe(0);
});

test('a login that another device has deleted is told as gone, and not as one to try again', async () => {
  const page = await app.open('/saved-logins');
  await page.getByText('mail.example.com').click();
  await page.getByLabel('Username').fill('anna_02');
  const other = await app.open('/saved-logins');
  await other.getByText('mail.example.com').click();
  await button(other, 'Delete').click();
  // The second Delete confirms the first; being the last in the document, it is told apart from
  // the button behind it.
  await button(other, 'Delete').last().click();
  await other.getByText('mail.example.com').first().waitFor({ state: 'detached' });
  // The first page still shows the login with a changed name, and saves only after the other page
  // has deleted it.
  await button(page, 'Save').click();
  await page.getByText('This content is no longer available.').waitFor();
  await page.getByText('harbour.example.com').first().waitFor();
});

/** Its owner lends a cloud computer. */
const LENT_IN = 'c0000000-0000-4000-8000-000000000013';

test('whoever takes control on a phone sees the middle of the page, where forms stand', async () => {
  const page = await app.open(`/browser?shared=${LENT_IN}`);
  await button(page, 'Take control').click();
  await button(page, 'Hand back').waitFor();
  // The middle of the remote page, x 640, must lie within half a pixel of the middle of the
  // phone's screen.
  expect((await placeOf(page, 640, 0)).x).toBeCloseTo(PHONE.width / 2, 0);
  // The next test takes control of the same computer in the same running app, so it is handed back
  // here.
  await button(page, 'Hand back').click();
});

test('what a chat’s owner lends no longer is seen no more', async () => {
  const page = await app.open(`/browser?shared=${LENT_IN}`);
  await page.getByText('Ben · Dever EZ').first().waitFor();
  await button(page, 'Take control').click();
  // Control is held when the owner withdraws the computer, so the test covers a loss in the middle
  // of use.
  await button(page, 'Hand back').waitFor();
  // The owner's page serves only to send the request under his account; its content does not
  // matter.
  const owner = await app.open('/legal', { account: 'ben@example.com' });
  await requestAs(owner, `/conversations/${LENT_IN}/member-computers`, { cloud: false, devices: [] });
  await page.getByText("This computer isn't shared with you").waitFor();
  expect(await page.getByRole('img', { name: 'Current computer screen' }).count()).toBe(0);
});
