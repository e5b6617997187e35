import type { Circus } from '@jest/types';
import { TestEnvironment } from 'jest-environment-node';
import type { Page } from 'playwright-core';

const LONGEST_LOOK_MS = 5000;

/** Prints the text of all open pages when a journey fails: CI keeps no pictures. */
export default class JourneyEnvironment extends TestEnvironment {
  private pages: Page[] = [];

  async handleTestEvent(event: Circus.Event) {
    if (event.name === 'test_start') {
      this.pages = [];
      Object.assign(this.global, { pagesOfJourney: this.pages });
    }
    // Open pages would slow the next journeys down.
    if (event.name === 'test_done') {
      await Promise.allSettled(this.pages.map((page) => page.context().close()));
    }
    if (event.name !== 'test_fn_failure' || !event.error || typeof event.error !== 'object') return;
    for (const page of this.pages) {
      const shown = await page
        .locator('body')
        .ariaSnapshot({ timeout: LONGEST_LOOK_MS })
        .catch(() => '(nothing that could be read)');
      event.error.stack += `\n\n    ${page.url()} showed\n${shown.replace(/^/gm, '      ')}`;
    }
  }
}
