import { writeTwinChecks } from './browserTwins';
import { checkImports } from './importOrder';
import { runAll, type StepResult } from './processes';
import { untranslatedTexts } from './untranslatedTexts';
import { unusedTexts } from './unusedTexts';

const STEPS = [
  { name: 'types', command: 'tsc -p .' },
  { name: 'lint', command: 'biome check --max-diagnostics=30' },
  { name: 'props', command: 'tsx scripts/lostProps.ts' },
];

const ownStep = (name: string, faults: readonly string[]): StepResult => ({
  name,
  ok: !faults.length,
  output: faults.join('\n'),
  seconds: 0,
});

async function main() {
  writeTwinChecks();
  const results = [
    ...(await runAll(STEPS)),
    ownStep('import order', checkImports('src')),
    ownStep('texts', [...unusedTexts('src'), ...untranslatedTexts('src')]),
  ];
  const failed = results.filter(({ ok }) => !ok);
  for (const { name, output } of failed) console.error(`${output.trim()}\n\n${name}: failed\n`);
  console.log(
    failed.length
      ? `Failed: ${failed.map(({ name }) => name).join(', ')}`
      : 'Types, lint, props, import order and texts are fine.',
  );
  process.exit(failed.length ? 1 : 0);
}

main();
