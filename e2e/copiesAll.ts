/*
 * Selects everything with the keyboard, copies it, and compares the clipboard with the expected
 * lines.
 */
import type { Page } from 'playwright-core';
import { becomes } from './becomes';
import { withClipboard } from './withClipboard';

/** Who copies all that they see gets these lines. */
export async function copiesAll(page: Page, ...lines: readonly string[]) {
  // Without these permissions the page may not read the clipboard.
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  const copy = async () => {
    for (const key of ['A', 'C']) await page.keyboard.press(`ControlOrMeta+${key}`);
    const copied = await page.evaluate(() => navigator.clipboard.readText());
    // Blank lines and indents fall away: "One\n\n  Two\n" gives "One" and "Two".
    return copied.trim().split(/\s*\n\s*/);
  };
  await becomes(() => withClipboard(copy), lines);
}
