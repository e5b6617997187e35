import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import type { Bench } from '../scripts/bench';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

/** What comes by itself after the first screen, as the sheets behind its buttons, has been drawn by then. */
const CALM_MS = 3000;

/**
 * Each view counts as often as it is drawn: those that are drawn anew hold up a slow phone most. Some 550 are those of
 * the sidebar, which is drawn ahead once nothing else is to be done.
 */
const drawnAt = (path: string, words: RegExp) => () =>
  withApp(async (app) => {
    // Signs in without starting the app.
    const page = await app.open('/favicon.ico');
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
