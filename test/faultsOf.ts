/** What our own code throws, and passes over, while a test does this on purpose: it doesn't fail the test. */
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
