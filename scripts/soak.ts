import { spawnSync } from 'node:child_process';
import { loadAll, trialFiles } from './trials';

/** A long random trial. The same seed gives the same trial; a fault throws. */
export type Soak = {
  name: string;
  trials?: number;
  /** How many trials run side by side: useful for those that mostly wait. */
  atOnce?: number;
  trial(seed: number): Promise<void>;
};

/** Leftover memory and timers slow later trials down, so a process plays only this many. */
const TRIALS_A_PROCESS = 20;

/** Returns the seeds that failed. */
async function play({ name, atOnce = 1, trial }: Soak, first: number, last: number): Promise<number[]> {
  const failed: number[] = [];
  const seeds = Array.from({ length: last - first + 1 }, (_, place) => first + place).values();
  const playOn = async () => {
    for (const seed of seeds) {
      try {
        await trial(seed);
      } catch (error) {
        failed.push(seed);
        console.error(`${name}, seed ${seed}:`, error);
      }
    }
  };
  await Promise.all(Array.from({ length: atOnce }, playOn));
  return failed;
}

/** Plays some trials in a process of their own. Returns how many failed. */
function playElsewhere(file: string, first: number, last: number): number {
  const [script = '', ...options] = [process.argv[1], ...process.execArgv];
  const child = spawnSync(process.execPath, [...options, script, file, `${first}-${last}`], {
    stdio: 'inherit',
  });
  return child.status ?? 1;
}

/** `soak [FILE [SEED or FIRST-LAST]]` */
async function main() {
  const [, , wanted, seeds] = process.argv;
  let faults = 0;
  for (const file of trialFiles('soak', '.soak.ts', wanted)) {
    const [soak] = await loadAll<Soak>('soak', '.soak.ts', file);
    if (!soak) continue;
    if (seeds) {
      const [first = 1, last = first] = seeds.split('-').map(Number);
      const failed = await play(soak, first, last);
      console.log(`${soak.name}, seeds ${first} to ${last}: ${failed.length} failed`);
      faults += failed.length;
      continue;
    }
    const { name, trials = 200 } = soak;
    let failed = 0;
    for (let first = 1; first <= trials; first += TRIALS_A_PROCESS) {
      failed += playElsewhere(file, first, Math.min(trials, first + TRIALS_A_PROCESS - 1));
    }
    console.log(`${name}: ${trials - failed} of ${trials} trials held`);
    faults += failed;
  }
  process.exit(Math.min(faults, 100));
}

main();
