/*
 * Follows the citations of a sample reply in the gallery, from the short link in the text to the
 * passage, the next source and its page in a new tab. The second test copies a cited paragraph and
 * compares what lands on the clipboard, both as plain and as rich text.
 */
import { type RunningApp, runApp } from './app';
import { withClipboard } from './withClipboard';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

test('a citation opens the passage that backs it, and from there the other sources and their pages', async () => {
  const page = await app.open('/gallery');
  await page.getByRole('button', { name: 'Sources and media' }).click();
  await page.getByRole('link', { name: 'Ocean Institu… +1' }).click();
  await page.getByText('Young colonies grew by 14 % a year', { exact: false }).waitFor();

  await page.getByLabel('Source 1 of 6').click();
  await page.getByText('Divers counted 1,250 new colonies along', { exact: false }).waitFor();
  // The source opens in a tab of its own.
  await Promise.all([page.context().waitForEvent('page'), page.getByLabel('Open source').click()]);
  await page.getByLabel('Source 1 of 6').waitFor({ state: 'detached' });
});

test('selected words are copied without the names of their sources', async () => {
  const page = await app.open('/gallery');
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.getByRole('button', { name: 'Sources and media' }).click();
  await page.getByRole('link', { name: 'Ocean Institu… +1' }).waitFor();
  // Three clicks select the whole paragraph, with the source links that stand inside it.
  await page
    .getByText('Divers counted 1,250 new colonies', { exact: false })
    .first()
    .click({ clickCount: 3 });
  const copied = await withClipboard(async () => {
    await page.keyboard.press('Control+C');
    return page.evaluate(async () => {
      // An empty clipboard gives no item, so both texts become undefined and the comparison fails
      // instead of the read.
      const [item] = await navigator.clipboard.read();
      const read = async (type: string) => (await item?.getType(type))?.text();
      return { plain: await read('text/plain'), rich: await read('text/html') };
    });
  });
  const words =
    'Divers counted 1,250 new colonies on one reef. At 26 degrees, young colonies grow by 14 % a year. You asked before.';
  // Compared as a whole, so a source's name left anywhere between the sentences would show.
  expect(copied.plain?.trim()).toBe(words);
  expect(copied.rich).toContain('on one reef');
  expect(copied.rich).not.toContain('qelcite');
});
