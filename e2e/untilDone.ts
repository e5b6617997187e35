import type { Page } from 'playwright-core';

/** Until a page has done what it was told, and as long again by its own clock: a slow one begins to count late. */
export const untilDone = (page: Page, restMs = 500) =>
  page.evaluate(async (ms) => {
    const isDone = () => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 2000 }));
    await isDone();
    await new Promise((resolve) => setTimeout(resolve, ms));
    await isDone();
  }, restMs);
