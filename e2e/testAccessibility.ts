import type { Page } from 'playwright-core';
import { type RunningApp, runApp, type Visit } from './app';
import { becomes } from './becomes';
import { findingsOf } from './findings';

export const LIGHT: Visit = { scheme: 'light' };
export const DARK: Visit = { scheme: 'dark' };

type Screen = [screen: string, path: string, presses: (string | RegExp)[], shown: string, visit: Visit];

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last();

/** Screens to be used without seeing them. There are many, so they are spread over several test files. */
export function testAccessibility(screens: readonly Screen[]) {
  let app: RunningApp;
  beforeAll(async () => {
    app = await runApp();
  });
  afterAll(() => app.close());

  test.each(screens)('%s can be used without looking', async (_, path, presses, shown, visit) => {
    const page = await app.open(path, visit);
    await page.emulateMedia({ reducedMotion: 'reduce' });
    for (const name of presses) await button(page, name).click();
    await page.getByText(shown, { exact: true }).filter({ visible: true }).last().waitFor();
    // A loading page may have nothing to focus yet.
    await becomes(() => findingsOf(page), []);
  });
}
