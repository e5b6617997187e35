/*
 * Opens the sheets, menus and notices of the gallery and checks where the focus goes, what lies on
 * top and what closes first. The tests share one app, but each opens its own page, so nothing left
 * open reaches the next. Key presses go to whatever has the focus, which is why hasFocus mostly
 * comes before them.
 */
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp, TABLET } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/**
 * Exact names also tell case apart: "delete" opens a sheet, "Delete" is the button in it.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * Waits until the focused element is also the button or text field of this name, and fails by
 * running out of time.
 */
const hasFocus = (page: Page, name: string) =>
  page
    .locator(':focus')
    .and(page.getByRole('button', { name, exact: true }).or(page.getByRole('textbox', { name })))
    .waitFor();

test.each([
  ['Sheets', 'short', 'Save'],
  ['Sheets', 'delete', 'Delete'],
  ['Menus', 'actions', 'Rename'],
])('%s: %s opens at its first control, and leads back to its button', async (section, name, first) => {
  const page = await app.open('/gallery');
  await button(page, section).click();
  await button(page, name).click();
  await hasFocus(page, first);
  await page.keyboard.press('Escape');
  // The focus is checked only once the dialog has gone.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await hasFocus(page, name);
});

test('a menu over a sheet closes first', async () => {
  const page = await app.open('/gallery');
  await button(page, 'Sheets').click();
  await button(page, 'short').click();
  await button(page, 'More').click();
  await hasFocus(page, 'Close');
  await page.keyboard.press('Escape');
  // If one Escape closed both, the focus would skip "More", and this wait would fail.
  await hasFocus(page, 'More');
  await page.keyboard.press('Escape');
  await hasFocus(page, 'short');
});

test.each([
  ['a phone', PHONE],
  ['a tablet', TABLET],
])('on %s a notice shows above an open sheet, and covers nothing of it', async (_, size) => {
  const page = await app.open('/gallery', { size });
  await button(page, 'Sheets').click();
  await button(page, 'short').click();
  await button(page, 'Save').click();
  const notice = await page.getByText('Saved').boundingBox();
  const first = await button(page, 'Close').boundingBox();
  // The lower edge of the notice must lie above the sheet's first button: with y 10 and height 40
  // it ends at 50, so Close has to start below 50.
  expect((notice?.y ?? 0) + (notice?.height ?? 0)).toBeLessThan(first?.y ?? 0);
  // A click reaches the notice only when nothing covers it. The notice disappears after two seconds.
  const isPressed = () =>
    page
      .getByText('Saved')
      .click({ timeout: 2000 })
      .then(
        () => true,
        () => false,
      );
  // A notice may vanish before the click lands, so each miss calls up a new one.
  while (!(await isPressed())) await button(page, 'Save').click();
  await page.getByText('Saved').waitFor({ state: 'detached' });
  // Pressing the notice must not close the sheet under it.
  await page.getByRole('dialog').waitFor();
});

test('another language shows at once, beside the page too', async () => {
  // No other test here uses Ben's account, so a language kept with it couldn't disturb them.
  const page = await app.open('/gallery', { account: 'ben@example.com', size: TABLET });
  await button(page, 'Sheets').click();
  await button(page, 'zh-TW').click();
  await button(page, '隱藏側邊欄').waitFor();
  await page.getByText('好友與團隊').waitFor();
  await button(page, 'delete').click();
  await button(page, '刪除').waitFor();
});

test('keys choose in a menu, and a long list opens where its choice is', async () => {
  const page = await app.open('/gallery');
  await button(page, 'Menus').click();
  await button(page, 'More right').press('Enter');
  await hasFocus(page, 'Rename');
  // The menu opens at Rename, and going up from there must come round to the entry that deletes.
  await page.keyboard.press('ArrowUp');
  await page.keyboard.press('Enter');
  await page.getByText('Deleted').waitFor();

  await button(page, 'Sheets').click();
  await button(page, 'hour').click();
  const chosen = page.getByRole('radio', { name: '17:00' });
  // A press reaches only what is in view.
  await chosen.evaluate((row) => {
    const { left, top } = row.getBoundingClientRect();
    return new Promise<void>((resolve) => {
      // Outside the viewport elementFromPoint gives null, which no row contains, so this looks
      // again every 50 ms until the row itself is hit.
      const look = () =>
        row.contains(document.elementFromPoint(left + 20, top + 10)) ? resolve() : setTimeout(look, 50);
      look();
    });
  });
});
