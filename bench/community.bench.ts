import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const ROUNDS = 15;
const SETTLED_MS = 300;

async function withPosts<T>(
  count: number,
  measure: (page: Page, cardsDrawn: () => Promise<number>) => Promise<T>,
) {
  return withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    await page.route('**/community/feed*', async (route) => {
      const response = await route.fetch();
      const { posts } = await response.json();
      const many = Array.from({ length: count }, (_, place) => ({
        ...posts[place % posts.length],
        id: place ? `more-${place}` : posts[0].id,
      }));
      await route.fulfill({ response, json: { posts: many, next_cursor: '' } });
    });
    const cardsDrawn = await countDrawnViews(page, 'post', 'onMenu');
    await page.goto(`${app.service.international}/friends?tab=community`);
    await page.getByText('When is the water calm?').first().waitFor();
    await page.waitForTimeout(2000);
    return await measure(page, cardsDrawn);
  });
}

const like = (page: Page) => page.getByRole('button', { name: /^Like/ }).first();

/** From the tap until the thumb is filled. */
const likeMs = (count: number) =>
  withPosts(count, async (page) => {
    let fastest = Number.POSITIVE_INFINITY;
    for (let round = 0; round < ROUNDS; round += 1) {
      const took = await like(page).evaluate(async (button) => {
        const name = () => button.getAttribute('aria-label');
        const before = name();
        const started = performance.now();
        (button as HTMLElement).click();
        while (name() === before) await new Promise((drawn) => setTimeout(drawn));
        return performance.now() - started;
      });
      fastest = Math.min(fastest, took);
      await page.waitForTimeout(SETTLED_MS);
    }
    return fastest;
  });

const cardsDrawnByLike = () =>
  withPosts(1000, async (page, cardsDrawn) => {
    const before = await cardsDrawn();
    if (!before) throw new Error('No card was counted');
    await like(page).click();
    await page.waitForTimeout(SETTLED_MS);
    return (await cardsDrawn()) - before;
  });

const benches: Bench[] = [
  {
    name: 'a like among 1,000 posts against 20',
    limit: 1.5,
    run: async () => {
      const few = await likeMs(20);
      return (await likeMs(1000)) / few;
    },
  },
  // Once for the tap, and once more when the server counts differently.
  { name: 'cards drawn by a like', limit: 2, run: cardsDrawnByLike },
];

export default benches;
