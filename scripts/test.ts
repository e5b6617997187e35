import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { run, type Step, type StepResult } from './processes';
import { buildForBrowser } from './webBuild';

/** Everything that must hold before a change is taken: the same here and on the build machine. */
const REPORTS = '.cache/reports';

type Counts = { passed: number; failed: number };

function countsOf(report: string): Counts | null {
  if (!existsSync(report)) return null;
  const { numPassedTests, numFailedTests, numFailedTestSuites } = JSON.parse(readFileSync(report, 'utf8'));
  // A file that doesn't even load has no failed tests, but it failed.
  return { passed: numPassedTests, failed: Math.max(numFailedTests, numFailedTestSuites) };
}

async function main() {
  rmSync(REPORTS, { recursive: true, force: true });
  mkdirSync(REPORTS, { recursive: true });
  const total: Counts = { passed: 0, failed: 0 };
  const failures: string[] = [];

  const settle = ({ name, ok, output, seconds }: StepResult, report?: string) => {
    const counts = (report && countsOf(report)) || { passed: ok ? 1 : 0, failed: ok ? 0 : 1 };
    total.passed += counts.passed;
    total.failed += ok ? 0 : Math.max(1, counts.failed);
    console.log(
      `${ok ? 'ok    ' : 'FAILED'} ${name} (${Math.round(seconds)} s${report ? `, ${counts.passed} passed` : ''})`,
    );
    if (!ok) failures.push(`--- ${name}\n${output.trim().slice(-12_000)}`);
  };
  const step = async (one: Step, report?: string) => settle(await run(one), report);
  const jest = (name: string, command: string) => {
    const report = `${REPORTS}/${name.replace(/\W+/g, '-')}.json`;
    return step({ name, command: `jest ${command} --json --outputFile=${report} --silent` }, report);
  };

  const browserBuild = async () => {
    const started = Date.now();
    const result = await buildForBrowser(() => {}).then(
      () => ({ ok: true, output: '' }),
      (error: unknown) => ({ ok: false, output: String(error) }),
    );
    settle({ name: 'browser build', seconds: (Date.now() - started) / 1000, ...result });
    return result.ok;
  };

  /** As far as a machine without Android's own packages can go: the app's script, and the project around it. */
  const androidApp = async () => {
    const env = { CI: '1' };
    await step({
      name: 'Android bundle',
      command: 'expo export --platform android --output-dir dist/android',
      env,
    });
    await step({ name: 'Android project', command: 'expo prebuild --platform android --no-install', env });
  };

  await step({ name: 'types, lint and import order', command: 'tsx scripts/check.ts' });
  const [built] = await Promise.all([browserBuild(), jest('unit and component tests', '')]);
  await Promise.all([androidApp(), built ? jest('browser journeys', '-c jest.e2e.config.js') : null]);

  if (failures.length) console.error(`\n${failures.join('\n\n')}\n`);
  console.log(`${total.passed} passed, ${total.failed} failed`);
  process.exit(total.failed ? 1 : 0);
}

main().catch((error: unknown) => {
  console.error(error);
  process.exit(1);
});
