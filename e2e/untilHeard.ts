import type { Page } from 'playwright-core';

/** Right after a link has started the app, no press is heard. On a quick machine, a journey begins sooner than people do. */
export const untilHeard = (page: Page) => page.waitForTimeout(1500);
