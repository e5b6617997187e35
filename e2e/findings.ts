import { type AxeResults, type RunOptions, source } from 'axe-core';
import type { Page } from 'playwright-core';

declare global {
  /** Defined once axe-core is loaded in the page. */
  var axe: { run(context: Element | Document, options: RunOptions): Promise<AxeResults> };
}

/** What axe-core finds in the open dialog or, without one, in the page. */
export async function findingsOf(page: Page): Promise<string[]> {
  await page.evaluate(settled);
  await page.evaluate(source);
  const { violations } = await page.evaluate(() =>
    globalThis.axe.run(document.querySelector('[role="dialog"][aria-modal="true"]') ?? document, {
      // Off by default.
      rules: { 'target-size': { enabled: true } },
    }),
  );
  return violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`));
}

/** Waits for fading animations, during which contrasts are too low. */
async function settled() {
  const passing = document
    .getAnimations()
    // Animations that depend on scrolling, or are endless, don't count.
    .filter(({ timeline }) => timeline === document.timeline)
    .filter(({ effect }) => effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY);
  await Promise.allSettled(passing.map(({ finished }) => finished));
}
