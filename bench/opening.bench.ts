import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

/** Time in which the sheets behind the buttons are drawn ahead. */
const CALM_MS = 3000;

/**
 * Counts a view each time it is drawn. Some 550 belong to the sidebar, which is drawn ahead when the app is
 * idle.
 */
const drawnAt = (path: string, words: RegExp) => () =>
  withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    const drawn = await countDrawnViews(page);
    await page.goto(`${app.service.international}${path}`);
    await page.getByText(words).first().waitFor();
    await page.waitForTimeout(CALM_MS);
    return (await drawn()) || Number.POSITIVE_INFINITY;
  });

const benches: Bench[] = [
  { name: 'views drawn until home stands still', limit: 2000, run: drawnAt('/', /^Welcome back/) },
  {
    name: 'views drawn until a chat with every kind of message stands still',
    limit: 3400,
    run: drawnAt(`/chat/${SEEDED_CHATS.samples}`, /^Worked for/),
  },
];

export default benches;
