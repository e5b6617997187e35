import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { relative } from 'node:path';
import { run, type Step, type StepResult } from './processes';
import { buildForBrowser } from './webBuild';

/**
 * All checks of a change, here and on the build machine: this one, then the tests, then the journeys beside
 * the Android steps. These end with the app's scripts on an imitated phone.
 */
const CHECK: Step = { name: 'types, lint and import order', command: 'tsx scripts/check.ts' };

/** As far as a machine without Android's own packages can go. Each step finds what those above it have made. */
const ANDROID: readonly Step[] = [
  {
    name: 'Android bundle',
    command: 'expo export --platform android --output-dir dist/android',
    env: { CI: '1' },
  },
  {
    name: 'Android project',
    command: 'expo prebuild --platform android --no-install',
    env: { CI: '1' },
  },
  { name: 'Kotlin modules', command: 'tsx scripts/kotlin-check/check.ts' },
];

const REPORTS = '.cache/reports';
const LONGEST_MESSAGE = 12_000;
/** With two cores the tests take more than half an hour: a line now and then shows that they go on. */
const PROGRESS_MS = 120_000;
/** On a busy machine a few tests fail by chance; a real fault fails again. Crashed browsers don't count. */
const MOST_PLAYED_AGAIN = 3;
const BROWSER_CRASHED = /browser has been closed|(Page|Target) crashed/;

/** A worker that has grown beyond this is replaced by a new process. */
const TEST_FLAGS =
  '--json --silent --reporters=default --reporters=./scripts/endedTests.js --workerIdleMemoryLimit=1GB';

type Counts = { passed: number; failed: number };

type Failure = { file: string; message: string; browserCrashed: boolean };
type Outcome = Counts & { failures: readonly Failure[] };
type TestFile = { name: string; status: string; message: string };

function outcomeOf(report: string): Outcome | null {
  if (!existsSync(report)) return null;
  const { numPassedTests, numFailedTests, numFailedTestSuites, testResults } = JSON.parse(
    readFileSync(report, 'utf8'),
  );
  const failures = (testResults as TestFile[])
    .filter(({ status }) => status === 'failed')
    .map(({ name, message }) => ({
      file: relative('.', name),
      message: message.slice(0, LONGEST_MESSAGE),
      browserCrashed: BROWSER_CRASHED.test(message),
    }));
  return {
    passed: numPassedTests,
    // A file that doesn't load has no failed tests, but counts as failed.
    failed: Math.max(numFailedTests, numFailedTestSuites),
    failures,
  };
}

const textOf = (failures: readonly Failure[]) =>
  failures.map(({ file, message }) => `${file}\n${message}`).join('\n\n');

async function main() {
  rmSync(REPORTS, { recursive: true, force: true });
  mkdirSync(REPORTS, { recursive: true });
  const total: Counts = { passed: 0, failed: 0 };
  const failures: string[] = [];

  const settle = ({ name, ok, output, seconds }: StepResult, outcome?: Outcome | null) => {
    total.passed += outcome?.passed ?? (ok ? 1 : 0);
    total.failed += ok ? 0 : Math.max(1, outcome?.failed ?? 1);
    console.log(
      `${ok ? 'ok    ' : 'FAILED'} ${name} (${Math.round(seconds)} s${outcome ? `, ${outcome.passed} passed` : ''})`,
    );
    if (ok) return;
    // Prints only the failures, not the thousands of lines about what passed.
    const reason = (outcome && textOf(outcome.failures)) || output.trim().slice(-12_000);
    failures.push(`--- ${name}\n${reason}`);
  };
  const step = async (one: Step) => {
    const result = await run(one);
    // Some steps need tools that not every machine has.
    if (result.ok && result.output.startsWith('left out: '))
      console.log(`-      ${one.name}, ${result.output.trim()}`);
    else settle(result);
  };
  const jest = async (name: string, flags: string) => {
    const report = `${REPORTS}/${name.replace(/\W+/g, '-')}.json`;
    let ended = 0;
    const progress = setInterval(() => console.log(`  …    ${name}: ${ended} files ended`), PROGRESS_MS);
    const result = await run(
      { name, command: `jest ${flags} ${TEST_FLAGS} --outputFile=${report}` },
      (piece) => {
        ended += piece.match(/^(PASS|FAIL) /gm)?.length ?? 0;
      },
    );
    clearInterval(progress);
    return [result, outcomeOf(report)] as const;
  };
  /** Plays the files that failed by chance once more, alone, after what runs `besides`. */
  const tests = async (name: string, flags: string, besides?: Promise<unknown>) => {
    const [result, outcome] = await jest(name, flags);
    const crashed = outcome?.failures.filter(({ browserCrashed }) => browserCrashed) ?? [];
    const failed = outcome?.failures.filter(({ browserCrashed }) => !browserCrashed) ?? [];
    if (result.ok || !outcome?.failures.length || failed.length > MOST_PLAYED_AGAIN) {
      return settle(result, outcome);
    }
    console.log(`again  ${name} (${Math.round(result.seconds)} s, ${outcome.passed} passed)`);
    for (const { file } of crashed) console.log(`       The browser of ${file} crashed.`);
    if (failed.length) console.log(`\n${textOf(failed)}\n`);
    total.passed += outcome.passed;
    await besides;
    const files = outcome.failures.map(({ file }) => file).join(' ');
    settle(...(await jest(`${name} that failed`, `${flags} --runTestsByPath ${files}`)));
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

  const androidApp = async () => {
    for (const one of ANDROID) await step(one);
  };

  await step(CHECK);
  const building = browserBuild();
  const [built] = await Promise.all([building, tests('unit and component tests', '', building)]);
  const android = androidApp().then(() => tests('scripts on a phone', '-c jest.phone.config.js'));
  const journeys = built ? tests('browser journeys', '-c jest.e2e.config.js', android) : null;
  await Promise.all([android, journeys]);

  if (failures.length) console.error(`\n${failures.join('\n\n')}\n`);
  console.log(`${total.passed} passed, ${total.failed} failed`);
  process.exit(total.failed ? 1 : 0);
}

main().catch((error: unknown) => {
  console.error(error);
  process.exit(1);
});
