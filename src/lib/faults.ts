/** An unhandled rejection shows in development and fails the running test, but doesn't end the app. */
const reportAsUnhandled = (fault: unknown) => void Promise.reject(fault);

let report: (fault: unknown) => void = reportAsUnhandled;

export function reportFaultsTo(reporter: typeof report): () => void {
  report = reporter;
  return () => {
    report = reportAsUnhandled;
  };
}

/** Reports an error in our own code that was caught so that other code can continue. */
export const noteFault = (fault: unknown) => report(fault);

/** For a `catch` that ignores failures such as a lost connection. Errors in our own code are still reported. */
export function ignoreFailure(failure: unknown) {
  if (failure instanceof TypeError || failure instanceof ReferenceError) noteFault(failure);
}

export function safely(task: () => void) {
  try {
    task();
  } catch (fault) {
    noteFault(fault);
  }
}

export function forEachSafely<T>(entries: Iterable<T>, task: (entry: T) => void) {
  for (const entry of entries) safely(() => task(entry));
}
