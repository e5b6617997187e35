import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

test('a citation opens the passage that backs it, and from there the other sources and their pages', async () => {
  const page = await app.open('/gallery');
  await page.getByRole('button', { name: 'Sources and media' }).click();
  await page.getByText('Ocean Institu… +1').click();
  await page.getByText('Young colonies grew by 14 % a year', { exact: false }).waitFor();

  await page.getByLabel('Source 1 of 6').click();
  await page.getByText('Divers counted 1,250 new colonies along', { exact: false }).waitFor();
  // Beside the app, not in its place.
  await Promise.all([page.context().waitForEvent('page'), page.getByLabel('Open source').click()]);
  await page.getByLabel('Source 1 of 6').waitFor({ state: 'detached' });
});
