import type { Page } from 'playwright-core';

/** Waits until a page is idle, and then `restMs` by the page's own clock, which may start late. */
export const untilDone = (page: Page, restMs = 500) =>
  page.evaluate(async (ms) => {
    const isDone = () => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 2000 }));
    await isDone();
    await new Promise((resolve) => setTimeout(resolve, ms));
    await isDone();
  }, restMs);
