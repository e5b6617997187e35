/*
 * Tests taking control of a remote computer and handing it back, on two sides at once. The page
 * shows what the user sees, and desktopShows asks a dev route what the desktop itself has
 * received. Control passes back and forth between user and assistant, so each step waits until the
 * desktop confirms the last one before anything is typed or clicked.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { comesToRest } from './becomes';
import { screenPicture } from './screenPicture';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

type Desktop = { lines: string[]; clicks: number; isControlled: boolean };
async function desktopShows(isSo: (desktop: Desktop) => boolean) {
  // Looks every 100 ms until the condition holds. After some 600 looks, at least a minute, it
  // throws with the last state, which tells more than a timeout would.
  for (let looks = 0; ; looks += 1) {
    const answer = await fetch(`${app.service.international}/dev/desktop?device=device-mac`);
    const desktop: Desktop = await answer.json();
    if (isSo(desktop)) return;
    if (looks > 600) throw new Error(`The desktop shows ${JSON.stringify(desktop)}`);
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

test('the user takes over from the assistant, types and clicks there, and hands back', async () => {
  const page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('demo computer');
  await button(page, 'Send').click();
  await button(page, 'View screen').locator('img').first().waitFor();
  await button(page, 'Take control').click();
  await page.waitForURL(/computer-screen/);

  await button(page, 'Take control').click();
  await page.getByText('You are in control').waitFor();
  await desktopShows(({ isControlled }) => isControlled);
  await button(page, 'Hand back').click();
  // Control must be back and exactly one click must have arrived before the assistant's next
  // question is awaited.
  await desktopShows(({ isControlled, clicks }) => !isControlled && clicks === 1);

  // The assistant went on and now needs the code.
  await page.getByText('Please enter the code').waitFor();
  await button(page, 'Take control').click();
  await button(page, 'I’m done').waitFor();
  await desktopShows(({ isControlled }) => isControlled);
  // The magnified area starts where the assistant has clicked; the field is above.
  await comesToRest(() => screenPicture(page), 400);
  // A click at fixed coordinates hits the field only when the magnified picture no longer moves.
  await page.mouse.click(100, 265);
  await page.keyboard.type('4711');
  await page.keyboard.press('Enter');
  await desktopShows(({ lines }) => lines.includes('Seagull4711'));
  // By now the list of computers shows that the user has control.
  await page.waitForResponse(/\/computer$/);
  await button(page, 'I’m done').click();
  await page.getByText('Thank you. The form has been sent.').waitFor();
  await desktopShows(({ isControlled }) => !isControlled);

  // Turns polling off: only the immediate read counts.
  await page.evaluate(() => Reflect.set(window, 'setInterval', () => 0));
  // Listening starts before the click, since the read follows it immediately.
  const listed = page.waitForResponse(/\/computer$/);
  await button(page, 'View screen').last().click();
  await listed;
});
