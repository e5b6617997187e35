/*
 * Drives the gallery's Pickers page with Playwright: the @-menu of a message field, the list of
 * skills and the sheet for adding something to a chat. One app is started before the first test
 * and serves them all, while each test gets a page of its own from openPickers. From there the
 * tests act through roles, labels and texts, and wait for a visible result before the next key or
 * click, because the same key means something else once a menu or dialog has opened or closed.
 */
import type { Locator, Page } from 'playwright-core';
import { type RunningApp, runApp, TABLET } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

async function openPickers() {
  const page = await app.open('/gallery', { size: TABLET });
  await page.getByRole('button', { name: 'Pickers', exact: true }).click();
  return page;
}
/**
 * With a RegExp name Playwright ignores exact, so the pattern itself has to be narrow enough.
 * Without first(), a name that occurs twice would make click() throw.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first().click();

/** Scrolls until the row is drawn: long lists draw only what is near. */
async function scrollTo(page: Page, above: string, wanted: Locator) {
  // The wheel turns whatever lies under the mouse, so the mouse must first rest on a row of the
  // list. That row has to be drawn already.
  await page.getByText(above, { exact: true }).hover();
  // At most 40 rounds of 3000 pixels and 100 ms, about four seconds of pauses. isVisible() answers
  // at once, so the pause is what gives the list time to draw.
  for (let i = 0; i < 40 && !(await wanted.isVisible()); i += 1) {
    await page.mouse.wheel(0, 3000);
    await page.waitForTimeout(100);
  }
  // If the rounds ran out, this is where the test fails.
  await wanted.waitFor();
}

test('the @-menu is walked through with the keyboard while the writing goes on', async () => {
  const page = await openPickers();
  const field = page.getByPlaceholder('Message');
  await field.click();
  await page.keyboard.type('ask @git');
  // Enter picks an entry only while the menu is open; pressed earlier, it could send the text
  // instead.
  await page.getByRole('button', { name: 'GitHub' }).waitFor();
  await page.keyboard.press('Enter');
  await page.getByText('github', { exact: true }).waitFor();
  expect(await field.inputValue()).toBe('ask ');

  await page.keyboard.type('@');
  await page.getByRole('button', { name: 'TikTok' }).waitFor();
  // One step down leaves the first entry, so Enter picks the second. The line then reads "video,
  // github", although github was picked first.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await page.getByText('video, github').waitFor();

  // After Escape the menu ignores Enter, which sends the message.
  await page.keyboard.type('@x');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Enter');
  await page.getByText('sent: ask @x').waitFor();

  await field.fill('@');
  await press(page, 'TikTok');
  // A click on a menu entry would normally take the focus away from the field; it has to stay
  // there so that typing can go on.
  expect(await field.evaluate((area) => area === document.activeElement)).toBe(true);
});

test('a skill that is refused goes back, and the pages of a category follow one another', async () => {
  const page = await openPickers();
  await press(page, 'All skills');
  await page.getByRole('tab', { name: 'Featured' }).click();
  await press(page, 'Add to all chats Pitch deck');
  await page.getByRole('button', { name: 'Use Pitch deck' }).waitFor();
  await scrollTo(page, 'Pitch deck', page.getByText('Never added', { exact: true }));
  await press(page, 'Add to all chats Never added');
  // The refusal is shown with the skill's name, and the button to add it has to come back under
  // its old name.
  await page.getByText('Never added · Could not save changes').waitFor();
  await page.getByRole('button', { name: 'Add to all chats Never added' }).waitFor();

  await page.getByRole('tab', { name: 'Productivity & life' }).click();
  const last = page.getByText('Household review', { exact: true });
  await scrollTo(page, 'Moving checklist', last);

  // Back closes the details first, then the list.
  await page.getByRole('button', { name: /^Household review.*Details/ }).click();
  await page.getByRole('button', { name: 'Use Household review' }).last().waitFor();
  await page.keyboard.press('Escape');
  // Only when the details are gone does the next Escape belong to the list; until then the list
  // must still stand behind them.
  await page.getByRole('button', { name: 'Close' }).waitFor({ state: 'detached' });
  expect(await last.isVisible()).toBe(true);
  await page.keyboard.press('Escape');
  await last.waitFor({ state: 'detached' });
});

test('in a browser photos are files to choose; there is no library to ask for', async () => {
  const page = await openPickers();
  await press(page, 'Add to chat');
  const sheet = page.getByRole('dialog');
  await sheet.getByRole('button', { name: 'Photos' }).waitFor();
  // count() doesn't wait, and a sheet that isn't drawn yet would also give 0. That is why the
  // Photos button is awaited first.
  expect(await sheet.getByRole('button', { name: /recent photos|photo access/i }).count()).toBe(0);
  const chooser = page.waitForEvent('filechooser');
  await sheet.getByRole('button', { name: 'Photos' }).click();
  // Choosing nothing must leave the sheet usable, with Photos still on offer.
  await (await chooser).setFiles([]);
  await sheet.getByRole('button', { name: 'Photos' }).waitFor();
});
