/*
 * Reads the same 3,000 threads twice into the query client and counts what a screen would have to
 * redraw. The expected result is 0, as equal rows should keep their objects and the observer
 * should hear nothing.
 */
import { QueryObserver } from '@tanstack/react-query';
import type { Bench } from '../scripts/bench';
import { queryClient } from '../src/cache/queryClient';
import type { ThreadsPage } from '../src/conversations/threads/threadRecords';

const ROWS = 3000;

/**
 * The way through JSON gives new objects on each call, as an answer from a server would.
 */
const readAgain = (): ThreadsPage =>
  JSON.parse(
    JSON.stringify({
      threads: Array.from({ length: ROWS }, (_, id) => ({
        id: String(id),
        kind: 'chat',
        title: `Chat ${id}`,
        members: { count: 2, preview: [{ user_id: 'u', name: 'Anna' }] },
      })),
      limit: ROWS,
      unread_total: 0,
    }),
  );

/** Counts rows that became new objects, and notifications to the screen. */
async function redrawn(): Promise<number> {
  const options = { queryKey: ['threads'] as const, queryFn: async () => readAgain() };
  await queryClient.fetchQuery(options);
  const before = queryClient.getQueryData<ThreadsPage>(['threads'])?.threads ?? [];
  let told = 0;
  const leave = new QueryObserver(queryClient, {
    ...options,
    enabled: false,
    notifyOnChangeProps: ['data'],
  }).subscribe(() => {
    told += 1;
  });
  // Without `staleTime: 0` an answer still held as fresh could spare the second read.
  await queryClient.fetchQuery({ ...options, staleTime: 0 });
  const after = queryClient.getQueryData<ThreadsPage>(['threads'])?.threads ?? [];
  leave();
  queryClient.clear();
  // Missing rows count too: an empty list gives at least 3,000, not 0.
  return told + Math.abs(after.length - ROWS) + after.filter((row, index) => row !== before[index]).length;
}

const benches: Bench[] = [
  { name: 'rows redrawn when 3,000 threads are read again without a change', limit: 0, run: redrawn },
];

export default benches;
