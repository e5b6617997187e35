import type { Page, Route } from 'playwright-core';

/**
 * Fails these requests until the first tap on the page. Otherwise an automatic retry could succeed and remove
 * the Retry button under test.
 */
export async function failUntilTapped(page: Page, requests: string, fail: (route: Route) => Promise<void>) {
  await page.addInitScript(() =>
    addEventListener(
      'click',
      ({ target }) => {
        // A click that meets no button is blocked by Playwright, which then clicks again.
        if (target instanceof Element && target.closest('button')) Reflect.set(window, 'isTapped', true);
      },
      { capture: true },
    ),
  );
  let isTapped = false;
  await page.route(requests, async (route) => {
    isTapped ||= await page.evaluate(() => Reflect.has(window, 'isTapped'));
    await (isTapped ? route.fallback() : fail(route));
  });
}
