/*
 * Measures how long a sent message takes to appear in a seeded room, first with 50 messages in it
 * and then with 5,000. Each size gets its own app through `withApp`, and the fastest of nine
 * rounds stands for it. The bench returns large over small, so 1 means that the size of the room
 * makes no difference.
 */
import type { Bench } from '../scripts/bench';
import { SEEDED_ROOMS } from '../service/rooms/state';
import { withApp } from './withApp';

const ROUNDS = 9;
const SETTLED_MS = 1500;

/** Milliseconds from "send" until the message appears in a room with this many messages. */
async function sendingMs(messages: number): Promise<number> {
  const room = SEEDED_ROOMS.ben;
  return withApp(async (app) => {
    await app.dev('many-messages', { room, messages });
    const page = await app.open(`/rooms/${room}?msg=${room}-0`);
    await page.getByText('Message 1', { exact: true }).waitFor();
    await page.getByRole('button', { name: 'Scroll to bottom' }).click();
    let fastest = Number.POSITIVE_INFINITY;
    for (let round = 0; round < ROUNDS; round += 1) {
      // Differs in each round, since the row of an earlier round would otherwise end the wait at
      // once.
      const text = `Round ${round}`;
      await page.getByRole('textbox').fill(text);
      await page.waitForTimeout(SETTLED_MS);
      const took = await page.evaluate(async (words) => {
        const started = performance.now();
        document.querySelector<HTMLElement>('[aria-label="Message"]')?.click();
        while (
          ![...document.querySelectorAll('.selectable')].some(({ textContent }) => textContent === words)
        ) {
          // Gives the page a turn to draw; without it the loop would block the page for good.
          await new Promise((drawn) => setTimeout(drawn));
        }
        return performance.now() - started;
      }, text);
      fastest = Math.min(fastest, took);
    }
    return fastest;
  });
}

const benches: Bench[] = [
  {
    name: 'sending in a room of 5,000 messages against one of 50',
    limit: 1.5,
    run: async () => {
      const few = await sendingMs(50);
      return (await sendingMs(5000)) / few;
    },
  },
];

export default benches;
