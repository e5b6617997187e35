import type { Page } from 'playwright-core';

/** Where the picture of a remote screen stands. It is replaced all the time: nothing may come in between. */
export const screenPicture = (page: Page) =>
  page.evaluate(() => {
    const pictures = [...document.querySelectorAll('img[alt="Current computer screen"]')];
    const { left = 0, top = 0, width = 0, height = 0 } = pictures.at(-1)?.getBoundingClientRect() ?? {};
    return { left, top, width, height };
  });
