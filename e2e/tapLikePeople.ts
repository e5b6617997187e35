import type { Locator, Page } from 'playwright-core';

/** The app ignores a second tap in the same place that comes sooner. */
const BETWEEN_TAPS_MS = 300;

const lastTaps = new WeakMap<Page, number>();
let isSlowed = false;

/** Makes every `click` of a journey wait as long after the one before as people do. */
export function tapLikePeople(page: Page) {
  if (isSlowed) return;
  isSlowed = true;
  const locators: Locator = Object.getPrototypeOf(page.locator('body'));
  const { click } = locators;
  locators.click = async function (this: Locator, options) {
    const rest = (lastTaps.get(this.page()) ?? 0) + BETWEEN_TAPS_MS - Date.now();
    if (rest > 0) await new Promise((resolve) => setTimeout(resolve, rest));
    await click.call(this, options);
    lastTaps.set(this.page(), Date.now());
  };
}
