import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

test('the app opens, says when the server is away, and recovers by itself', async () => {
  const page = await app.open('/');
  await page.getByRole('button', { name: 'Menu' }).waitFor();

  await app.unplug();
  await page.getByText('Connecting…').waitFor({ timeout: 30_000 });

  await app.plugIn();
  await page.getByText('Back online').waitFor({ timeout: 30_000 });
  await page.getByText('Back online').waitFor({ state: 'detached' });
});
