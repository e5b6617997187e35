import type { Page } from 'playwright-core';

/**
 * The box of the remote screen's picture. The element is replaced all the time, so it is found and measured
 * in one step.
 */
export const screenPicture = (page: Page) =>
  page.evaluate(() => {
    const pictures = [...document.querySelectorAll('img[alt="Current computer screen"]')];
    const { left = 0, top = 0, width = 0, height = 0 } = pictures.at(-1)?.getBoundingClientRect() ?? {};
    return { left, top, width, height };
  });
