/*
 * Fills the query client with 300 entries and times two saves per round: one into an emptied
 * store, and one after a single entry has changed. The ratio shows whether a small change costs a
 * small write.
 */
import { persistQueryClientSave } from '@tanstack/react-query-persist-client';
import type { Bench } from '../scripts/bench';
import { queryClient } from '../src/cache/queryClient';
import { persister } from '../src/cache/snapshot/persister';

const ENTRIES = 300;
const BYTES = 10_000_000;
const ROUNDS = 7;

const page = (index: number, name = 'Project') => ({
  id: index,
  name,
  chats: Array.from({ length: 100 }, (_, id) => ({ id, title: `Chat ${id}`, last_msg: 'x'.repeat(300) })),
});

async function writeMs(): Promise<number> {
  const started = performance.now();
  await persistQueryClientSave({ queryClient, persister });
  return performance.now() - started;
}

async function ratio(): Promise<number> {
  for (let index = 0; index < ENTRIES; index += 1) queryClient.setQueryData(['project', index], page(index));
  // The long messages alone make 9,000,000 characters; ids, titles and punctuation bring the sum
  // above the 10,000,000 required here.
  const size = JSON.stringify(queryClient.getQueriesData({})).length;
  if (size < BYTES) throw new Error(`Only ${size} bytes to write`);

  let [all, changed] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < ROUNDS; round += 1) {
    await persister.removeClient();
    all = Math.min(all, await writeMs());
    // Renames another entry in each round, so the second save has a real change to write.
    queryClient.setQueryData(['project', round], page(round, `Renamed ${round}`));
    changed = Math.min(changed, await writeMs());
  }
  queryClient.clear();
  return changed / all;
}

const benches: Bench[] = [
  { name: 'one of 300 changed answers into the snapshot, against all 10 MB anew', limit: 0.1, run: ratio },
];

export default benches;
