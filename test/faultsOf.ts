/**
 * Runs a step that fails on purpose, and returns the errors that the app reported instead of letting them
 * fail the test.
 */
export async function faultsOf(step: () => unknown): Promise<readonly unknown[]> {
  const { reportFaultsTo }: typeof import('@/lib/faults') = require('@/lib/faults');
  const faults: unknown[] = [];
  const stop = reportFaultsTo((fault) => faults.push(fault));
  try {
    await step();
  } finally {
    stop();
  }
  return faults;
}
