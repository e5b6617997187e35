import type { Page, Route } from 'playwright-core';

/**
 * From the next page on, these requests fail until somebody taps: a button that offers another try would go away by
 * itself when one that the app makes unasked went well.
 */
export async function failUntilTapped(page: Page, requests: string, fail: (route: Route) => Promise<void>) {
  await page.addInitScript(() =>
    addEventListener('click', () => Reflect.set(window, 'isTapped', true), { capture: true }),
  );
  let isTapped = false;
  await page.route(requests, async (route) => {
    isTapped ||= await page.evaluate(() => Reflect.has(window, 'isTapped'));
    await (isTapped ? route.fallback() : fail(route));
  });
}
