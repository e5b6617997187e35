import { loadAll } from './trials';

/** One comparison. Both sides are measured in the same run, so that their ratio holds on any machine. */
export type Bench = { name: string; limit: number; run(): Promise<number> | number };

async function main() {
  const benches = (await loadAll<Bench[]>('bench', '.bench.ts', process.argv[2])).flat();
  let slow = 0;
  for (const { name, limit, run } of benches) {
    const ratio = await run();
    if (ratio > limit) slow += 1;
    console.log(
      `${ratio > limit ? 'SLOW' : 'ok  '}  ${ratio.toFixed(2).padStart(8)}  of at most ${String(limit).padEnd(6)} ${name}`,
    );
  }
  process.exit(slow ? 1 : 0);
}

main();
