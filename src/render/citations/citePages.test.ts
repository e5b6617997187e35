import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { pictures } from '@test/platform/pictures/imageSize';

const service = liveService();

const id = (number: number) => `e1000000-0000-4000-8000-${String(number).padStart(12, '0')}`;
const cite = (...numbers: number[]) =>
  numbers.map((number) => `<qelciteg>{"id":"${id(number)}"}</qelciteg>`).join('');
const REPLY = `Divers counted new colonies.${cite(1)} Young corals grow slowly.${cite(3)} Reefs recover.${cite(2, 9)}`;

async function signedIn() {
  const app = await startClient(service.origins().international, 'anna@example.com', { follows: false });
  const pages: typeof import('./citePages') = require('./citePages');
  const chips: typeof import('./citationChips') = require('./citationChips');
  const sources: typeof import('./citationSources') = require('./citationSources');
  return { ...app, ...pages, ...chips, ...sources };
}

test('the sources of a reply open at the tapped ones, each page once and with the words that it backs', async () => {
  const app = await signedIn();
  const set = await app.replyCitePages(REPLY, id(2));
  expect(set?.pages.map(({ claim, ref }) => [claim, ref?.artifactId, ref?.index])).toEqual([
    ['Reefs recover', id(2), 0],
    ['Divers counted new colonies', id(1), 1],
    ['Young corals grow slowly', id(3), 0],
    ['Young corals grow slowly', id(3), 1],
    ['Reefs recover', id(2), 1],
  ]);
  expect(set?.start).toBe(0);
  expect(await app.replyCitePages(REPLY, id(9))).toBeNull();
  app.leave();
});

test('nobody waits for the sources of other statements', async () => {
  const app = await signedIn();
  await service.fail({ path: `/citations/${id(3)}`, delayMs: 4000 });
  const start = Date.now();
  const set = await app.replyCitePages(REPLY, id(1));
  expect(Date.now() - start).toBeLessThan(3500);
  expect(set?.pages).toHaveLength(3);
  app.leave();
});

test('the name of a site shows while its icon is on the way', async () => {
  pictures.set(
    `${service.origins().international}/api/favicon?domain=harbourtimes.example`,
    new Promise(() => {}),
  );
  const app = await signedIn();
  const sources = await app.loadCitationSources(id(1));
  expect(app.citationRunChips(id(1), new Map([[id(1), sources]]), 'Source')).toEqual([
    { key: id(1), label: 'Harbourtimes\u00a0+1' },
  ]);
  app.leave();
});
