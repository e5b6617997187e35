/*
 * Counts the images mounted in a chat's media viewer while it is swiped through made-up pictures.
 * The route answers the media request, a video in the chat opens the viewer, and the highest count
 * after six steps to the left is kept. Divided by the three needed, 3 images give 1, which is the
 * limit, and 4 give 1.33.
 */
import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { withApp } from './withApp';

const CHAT = 'c0000000-0000-4000-8000-000000000004';
const PICTURES = 500;

/** The picture on show and its two neighbours. */
const NEEDED = 3;

async function mountedPictures(): Promise<number> {
  return withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    await page.route(`**/conversations/${CHAT}/media*`, (route) =>
      route.fulfill({
        json: {
          hasMore: false,
          items: Array.from({ length: PICTURES }, (_, index) => ({
            key: `picture-${index}`,
            type: 'image',
            src: `/api/sandbox/${CHAT}/files/download?path=${encodeURIComponent('uploads/coast.jpg')}&n=${index}`,
            name: `${index}.jpg`,
          })),
        },
      }),
    );
    await page.goto(`${app.service.international}/chat/${CHAT}`);
    await page
      .getByRole('button', { name: /^Play video/ })
      .first()
      .click();
    const viewer = page.getByRole('dialog');
    // The total is 501: the video that was clicked joins the 500 pictures of the answer.
    await viewer.getByText(`/ ${PICTURES + 1}`).waitFor();
    let most = 0;
    for (let turn = 0; turn < 6; turn += 1) {
      await page.keyboard.press('ArrowLeft');
      await page.waitForTimeout(400);
      most = Math.max(most, await viewer.locator('img').count());
    }
    return most;
  });
}

export default [
  {
    name: `pictures of a gallery of ${PICTURES} that are there while it is swiped, for each that is needed`,
    limit: 1,
    run: async () => (await mountedPictures()) / NEEDED,
  },
] satisfies Bench[];
