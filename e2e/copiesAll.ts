import type { Page } from 'playwright-core';
import { becomes } from './becomes';

/** Who copies all that they see gets these lines. Journeys share a clipboard: another one may come in between. */
export async function copiesAll(page: Page, ...lines: readonly string[]) {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  const copy = async () => {
    for (const key of ['A', 'C']) await page.keyboard.press(`ControlOrMeta+${key}`);
    const copied = await page.evaluate(() => navigator.clipboard.readText());
    return copied.trim().split(/\s*\n\s*/);
  };
  await becomes(copy, lines);
}
