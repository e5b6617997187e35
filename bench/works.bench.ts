/*
 * Checks the list of works in three ways: how many cells change when the same files are read
 * again, how many are drawn when one is picked, and how long it takes to show a long list against
 * a short one. The first works on the query client and the list functions alone; the others open
 * the page through `withFiles`, which waits for the first reports to settle before it measures.
 */
import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { queryClient } from '../src/cache/queryClient';
import { joinWorks } from '../src/work/works-list/workRows';
import { isSameCell, workCells, workSections } from '../src/work/works-list/workSections';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const ROUNDS = 9;
const SETTLED_MS = 500;

async function withFiles<T>(
  files: number,
  measure: (page: Page, cellsDrawn: () => Promise<number>) => Promise<T>,
) {
  return withApp(async (app) => {
    await app.dev('many-files', { files });
    const page = await app.open(PAGE_WITHOUT_APP);
    // The counter is set up before the page goes to the files, so it also sees the first drawing.
    const cellsDrawn = await countDrawnViews(page, 'row', 'look');
    await page.goto(`${app.service.international}/files`);
    await page
      .getByRole('button', { name: /^Report \d/ })
      .first()
      .waitFor();
    await page.waitForTimeout(SETTLED_MS);
    return await measure(page, cellsDrawn);
  });
}

/**
 * New objects on each call: the cells have to be recognised by what they hold.
 */
const readAgain = () => ({
  files: Array.from({ length: 5000 }, (_, id) => ({ file_id: `${id}`, name: `File ${id}.txt`, size: id })),
});

async function changedByReading(): Promise<number> {
  const cells = async () => {
    const queryKey = ['workspace-files-flat'] as const;
    // `staleTime: 0` makes the second call read again instead of using the first answer.
    await queryClient.fetchQuery({ queryKey, queryFn: async () => readAgain(), staleTime: 0 });
    const { files } = queryClient.getQueryData<ReturnType<typeof readAgain>>(queryKey) ?? {};
    return workCells(workSections(joinWorks({ files }), 'recent'));
  };
  const before = await cells();
  const after = await cells();
  queryClient.clear();
  // A cell without a counterpart at its place in the first list counts as changed.
  return after.filter((cell, place) => !before[place] || !isSameCell(cell, before[place])).length;
}

const redrawnByTick = () =>
  withFiles(5000, async (page, cellsDrawn) => {
    await page
      .getByRole('button', { name: /^More Report/ })
      .first()
      .click();
    await page.getByRole('button', { name: 'Select' }).click();
    await page.waitForTimeout(SETTLED_MS);
    // Taken once the boxes have appeared, so that entering the selection doesn't count as
    // redrawing.
    const before = await cellsDrawn();
    // A counter that saw nothing would give 0 redrawn cells and hide a failed measurement.
    if (!before) throw new Error('No work was counted');
    await page.getByRole('checkbox').nth(1).click();
    await page.waitForTimeout(SETTLED_MS);
    return (await cellsDrawn()) - before;
  });

/** Comes from another category, so that the whole list is built and drawn. */
const showingMs = (files: number) =>
  withFiles(files, async (page) => {
    let fastest = Number.POSITIVE_INFINITY;
    const press = (name: string) =>
      page.evaluate(async (label) => {
        const started = performance.now();
        const tabs = [...document.querySelectorAll<HTMLElement>('[role="tab"]')];
        tabs.find(({ textContent }) => textContent === label)?.click();
        // Lets work that the click has queued go first, before the time is taken.
        await new Promise((drawn) => setTimeout(drawn));
        return performance.now() - started;
      }, name);
    for (let round = 0; round < ROUNDS; round += 1) {
      // Leaving for the other tab isn't timed; the return to "All" is. The pauses keep what is
      // left of one switch out of the next.
      await press('Apps');
      await page.waitForTimeout(SETTLED_MS);
      fastest = Math.min(fastest, await press('All'));
      await page.waitForTimeout(SETTLED_MS);
    }
    return fastest;
  });

const benches: Bench[] = [
  { name: 'works redrawn when 5,000 are read again without a change', limit: 0, run: changedByReading },
  { name: 'works redrawn when one of 5,000 is picked', limit: 1, run: redrawnByTick },
  {
    name: 'showing 5,000 works against 50',
    limit: 1.5,
    run: async () => {
      const few = await showingMs(50);
      return (await showingMs(5000)) / few;
    },
  },
];

export default benches;
