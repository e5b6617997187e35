import type { Page } from 'playwright-core';
import { UNREAD_MS } from '@/lib/pressTimes';
import { untilDone } from './untilDone';

/** What has come up by itself, as an app that a link has started, hears no press until people can have read it. */
export async function untilHeard(page: Page) {
  await page.getByRole('button').first().waitFor();
  // A slow page gives them up to twice the time.
  for (const _ of ['to read', 'as it was late']) await untilDone(page, UNREAD_MS);
}
