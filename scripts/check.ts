import { writeTwinChecks } from './browserTwins';
import { checkImports } from './importOrder';
import { runAll, type StepResult } from './processes';

/** Types (browser twins too), lint and import order: what must hold before every commit. */
const STEPS = [
  { name: 'types', command: 'tsc -p .' },
  { name: 'lint', command: 'biome check --max-diagnostics=30' },
];

function importOrder(): StepResult {
  const faults = checkImports('src');
  return { name: 'import order', ok: !faults.length, output: faults.join('\n'), seconds: 0 };
}

async function main() {
  writeTwinChecks();
  const results = [...(await runAll(STEPS)), importOrder()];
  const failed = results.filter(({ ok }) => !ok);
  for (const { name, output } of failed) console.error(`${output.trim()}\n\n${name}: failed\n`);
  console.log(
    failed.length
      ? `Failed: ${failed.map(({ name }) => name).join(', ')}`
      : 'Types, lint and import order are fine.',
  );
  process.exit(failed.length ? 1 : 0);
}

main();
