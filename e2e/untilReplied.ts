import type { Page } from 'playwright-core';

/**
 * Sends a message and waits for the end of the reply's request, also when its connection is cut. The Stop
 * button appears before the first answer.
 */
export async function untilReplied(page: Page, ask: () => Promise<unknown>) {
  const reply = page.waitForResponse('**/session/run*');
  await ask();
  await reply;
  await page.getByRole('button', { name: 'Stop', exact: true }).waitFor({ state: 'detached' });
}
