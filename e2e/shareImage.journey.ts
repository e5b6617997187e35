/*
 * Sends a question, shares the finished reply with it as a picture and reads the size of the
 * downloaded PNG from its first bytes. Replies are sped up before the test, as the long one would
 * otherwise take its time.
 */
import { buffer } from 'node:stream/consumers';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 2000 }));
afterAll(() => app.close());

/** Width and height have fixed offsets in a PNG. */
const sizeOf = (bytes: Buffer) => [bytes.readUInt32BE(16), bytes.readUInt32BE(20)] as const;

test('a reply is saved as a picture together with its question, as long as it is', async () => {
  const page = await app.open('/');
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
  await page.getByLabel('Ask or build anything…').fill('demo media');
  await button('Send').click();
  // A finished reply has its actions below.
  await button('Branch in new chat').waitFor();
  await button('Share').click();
  await page.getByText('2 selected').waitFor();
  await button('Share').click();
  await page.getByText('Scan to try it free').waitFor();

  // The wait for the download starts before the click, so the event can't slip by in between.
  const [saved] = await Promise.all([page.waitForEvent('download'), button('Save to Photos').click()]);
  expect(saved.suggestedFilename()).toMatch(/^QELAI_\d{8}_\d{6}\.png$/);
  const [width, height] = sizeOf(await buffer(await saved.createReadStream()));
  expect(width).toBe(358);
  // The width is fixed and the height follows the content: a picture cut to one screen would stay
  // below this.
  expect(height).toBeGreaterThan(2000);

  await button('Back').click();
  await button('Cancel').click();
  await page.getByLabel('Ask or build anything…').waitFor();
});
