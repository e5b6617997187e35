/*
 * Compares typing a letter into the model search of a key with 3,000 models and of one with 80.
 * Both pages stay open and are measured in turn, so that a slow spell of the machine tends to hit
 * both sides of a ratio. Medians, of the rounds and then of the pairs, keep single outliers from
 * counting.
 */
import type { Page } from 'playwright-core';
import type { Bench } from '../scripts/bench';
import { withApp } from './withApp';

const ROUNDS = 40;
const PAIRS = 5;
const SEARCH = 'Search or enter a model ID';

/** Milliseconds until the list is filtered by one more letter, and whole again without it. */
const letterTime = (page: Page) =>
  page.evaluate(
    async ([rounds, placeholder]) => {
      const field = document.querySelector<HTMLInputElement>(`input[placeholder="${placeholder}"]`);
      if (!field) throw new Error('No search');
      field.focus();
      const type = async (command: string, text?: string) => {
        // Edits the field as typing does, with input events, which setting its value from a script
        // wouldn't send.
        document.execCommand(command, false, text);
        // Lets drawing that was put off until after the event happen before the layout is forced.
        await new Promise((resolve) => setTimeout(resolve));
        void document.body.offsetHeight;
      };
      const times: number[] = [];
      for (let round = 0; round < rounds; round += 1) {
        const startedAt = performance.now();
        await type('insertText', '7');
        await type('delete');
        times.push(performance.now() - startedAt);
      }
      // The comparison function is needed because sort would otherwise order numbers as text, with
      // 10 before 9.
      return times.sort((a, b) => a - b)[Math.floor(rounds / 2)] ?? 0;
    },
    [ROUNDS, SEARCH] as const,
  );

async function letterInLongList() {
  return withApp(async (app) => {
    const openKey = async (models: number) => {
      const page = await app.open('/settings');
      // Takes effect with the goto below, as does the route, so both have to be in place before
      // it.
      await page.addInitScript('globalThis.__name = (named) => named');
      const available = Array.from({ length: models }, (_, place) => ({ id: `provider/model-${place}` }));
      await page.route('**/model-keys/*/available', (route) => route.fulfill({ json: { available } }));
      await page.goto(`${app.service.international}/model-keys?id=k1`);
      await page.getByPlaceholder(SEARCH).waitFor();
      return page;
    };
    const [short, long] = [await openKey(80), await openKey(3000)];
    const ratios: number[] = [];
    for (let pair = 0; pair < PAIRS; pair += 1) {
      const usual = await letterTime(short);
      ratios.push((await letterTime(long)) / usual);
    }
    return ratios.sort((a, b) => a - b)[Math.floor(PAIRS / 2)] ?? 0;
  });
}

const benches: Bench[] = [
  {
    name: 'a letter in the search of a key with 3,000 models, to one with 80',
    limit: 1.5,
    run: letterInLongList,
  },
];
export default benches;
