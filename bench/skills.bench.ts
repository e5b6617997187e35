/*
 * Measures the skills page with a lengthened list: how soon a typed letter finds a skill, and how
 * many rows are drawn anew when one is added. A third bench needs no browser and times cutting a
 * long JSON answer into pieces. The page benches go through `withSkills`, which opens the list and
 * hands over the page with a counter of drawn rows.
 */
import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { textChunks } from '../src/lib/textChunks';
import { jsonPieces, jsonText } from '../src/skills/connectors/jsonText';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const ROUNDS = 9;
const SETTLED_MS = 400;

/** Only the last skill has a Q in its name. */
async function withSkills<T>(
  count: number,
  measure: (page: Page, rowsDrawn: () => Promise<number>) => Promise<T>,
) {
  return withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    // Lets the real answer through and appends copies of its second skill, so the added ones have
    // all fields the app expects. The route must stand before the page asks for the skills.
    await page.route('**/api/skills', async (route) => {
      const response = await route.fetch();
      const { skills, ...rest } = await response.json();
      const more = Array.from({ length: count }, (_, place) => ({
        ...skills[1],
        id: `more-${place}`,
        installed: false,
        favorited: false,
        stars: 0,
        name_en: place === count - 1 ? 'Quiet' : `More ${place}`,
        description_en: `Does the work for number ${place}, and does it well`,
      }));
      await route.fulfill({ response, json: { ...rest, skills: [...skills, ...more] } });
    });
    const rowsDrawn = await countDrawnViews(page, 'entry', 'actions');
    await page.goto(`${app.service.international}/skills`);
    // Waits for the row to exist, not to be visible, as it may lie below the visible part.
    await page.getByText('More 0', { exact: true }).waitFor({ state: 'attached' });
    await page.waitForTimeout(SETTLED_MS);
    return await measure(page, rowsDrawn);
  });
}

const letterMs = (count: number) =>
  withSkills(count, async (page) => {
    const field = page.getByPlaceholder('Search skills');
    let fastest = Number.POSITIVE_INFINITY;
    for (let round = 0; round < ROUNDS; round += 1) {
      // Starts listening before the key is pressed below; awaiting it here would wait for a key
      // that never comes.
      const found = page.evaluate(async () => {
        const started = await new Promise<number>((typed) =>
          document.addEventListener('input', () => typed(performance.now()), { once: true, capture: true }),
        );
        const isShown = () => document.querySelector('[role="main"], #root')?.textContent?.includes('Quiet');
        while (!isShown()) await new Promise((drawn) => setTimeout(drawn));
        return performance.now() - started;
      });
      await field.press('q');
      fastest = Math.min(fastest, await found);
      // Brings back the whole list, so that the next round starts from the same state.
      await field.fill('');
      await page.waitForTimeout(SETTLED_MS);
    }
    return fastest;
  });

/** The list draws its rows in batches: on a busy machine this takes seconds. */
async function allRowsDrawn(page: Page, rowsDrawn: () => Promise<number>): Promise<number> {
  // Ends when two counts taken 400 ms apart agree: 200, 400, 400 gives 400.
  for (let drawn = await rowsDrawn(); ; ) {
    await page.waitForTimeout(SETTLED_MS);
    const now = await rowsDrawn();
    if (now === drawn) return now;
    drawn = now;
  }
}

const redrawnByAdding = () =>
  withSkills(3000, async (page, rowsDrawn) => {
    const before = await allRowsDrawn(page, rowsDrawn);
    // Without counted rows the difference below could be 0 and look like a perfect result.
    if (!before) throw new Error('No row was counted');
    await page
      .getByRole('button', { name: /^Add to all chats/ })
      .first()
      .click();
    await page.getByText('Added — available in all your chats').waitFor();
    await page.waitForTimeout(SETTLED_MS);
    return (await rowsDrawn()) - before;
  });

function answerMs(characters: number): number {
  // Reckons 60 characters per item: 6,000 make 100 items and 60,000 make 1,000.
  const items = Array.from({ length: characters / 60 }, (_, id) => ({
    id,
    name: `Number ${id}`,
    open: true,
  }));
  let fastest = Number.POSITIVE_INFINITY;
  for (let round = 0; round < 40; round += 1) {
    const started = performance.now();
    textChunks(jsonText(items)).map(jsonPieces);
    fastest = Math.min(fastest, performance.now() - started);
  }
  return fastest;
}

const benches: Bench[] = [
  {
    name: 'a letter in the search over 3,000 skills against 100',
    limit: 1.5,
    run: async () => {
      const few = await letterMs(100);
      return (await letterMs(3000)) / few;
    },
  },
  { name: 'rows drawn when one of 3,000 skills is added', limit: 1, run: redrawnByAdding },
  {
    name: 'an answer of 60,000 characters against 6,000',
    limit: 12,
    // Ten times the text should take about ten times as long; work that grows with the square
    // would come near 100.
    run: () => answerMs(60_000) / answerMs(6000),
  },
];

export default benches;
