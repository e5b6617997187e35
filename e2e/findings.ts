import { type AxeResults, source } from 'axe-core';
import type { Page } from 'playwright-core';

declare global {
  /** In the page, once its script is there. */
  var axe: { run(): Promise<AxeResults> };
}

/** What keeps people from using what is on screen by ear, by keyboard or with weak eyes. */
export async function findingsOf(page: Page): Promise<string[]> {
  await page.evaluate(settled);
  await page.evaluate(source);
  const { violations } = await page.evaluate(() => globalThis.axe.run());
  return violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`));
}

/** What fades in is too pale until then. */
async function settled() {
  const passing = document
    .getAnimations()
    // Others go with a scroll, or have no end.
    .filter(({ timeline }) => timeline === document.timeline)
    .filter(({ effect }) => effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY);
  await Promise.allSettled(passing.map(({ finished }) => finished));
}
