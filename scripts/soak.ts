import { loadAll } from './trials';

/** A long random trial. The same seed plays the same trial; a fault throws. */
export type Soak = {
  name: string;
  trials?: number;
  /** Trials that mostly wait run side by side. */
  atOnce?: number;
  trial(seed: number): Promise<void>;
};

async function main() {
  const soaks = await loadAll<Soak>('soak', '.soak.ts', process.argv[2]);
  if (!soaks.length) return console.log('No trials yet.');
  const only = process.argv[3] ? Number(process.argv[3]) : null;
  let faults = 0;
  for (const { name, trials = 200, atOnce = 1, trial } of soaks) {
    const seeds = only === null ? Array.from({ length: trials }, (_, seed) => seed + 1) : [only];
    const failed: number[] = [];
    const waiting = seeds.values();
    const playOn = async () => {
      for (const seed of waiting) {
        try {
          await trial(seed);
        } catch (error) {
          failed.push(seed);
          console.error(`${name}, seed ${seed}:`, error);
        }
      }
    };
    await Promise.all(Array.from({ length: atOnce }, playOn));
    faults += failed.length;
    console.log(`${name}: ${seeds.length - failed.length} of ${seeds.length} trials held`);
  }
  process.exit(faults ? 1 : 0);
}

main();
