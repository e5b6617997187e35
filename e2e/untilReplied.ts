import type { Page } from 'playwright-core';

/** Asks, and waits for the end of the reply, also of one whose line is cut. Its Stop button is there before any answer. */
export async function untilReplied(page: Page, ask: () => Promise<unknown>) {
  const reply = page.waitForResponse('**/session/run*');
  await ask();
  await reply;
  await page.getByRole('button', { name: 'Stop', exact: true }).waitFor({ state: 'detached' });
}
