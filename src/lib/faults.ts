/** Shows in development, and fails the running test, like any failure that nobody has caught. Apps go on. */
const show = (fault: unknown) => void Promise.reject(fault);

let report: (fault: unknown) => void = show;

/** Crash reports get them instead, or a test that expects some. Gives back what ends that. */
export function reportFaultsTo(reporter: typeof report): () => void {
  report = reporter;
  return () => {
    report = show;
  };
}

/** Our own code has thrown where others must not suffer for it. */
export const noteFault = (fault: unknown) => report(fault);

/** For failures that may be passed over, like those of a lost connection: what is wrong in our own code is noted. */
export function passOver(failure: unknown) {
  if (failure instanceof TypeError || failure instanceof ReferenceError) noteFault(failure);
}

/** A step that fails is passed over: what comes after it goes on. */
export function safely(step: () => void) {
  try {
    step();
  } catch (fault) {
    noteFault(fault);
  }
}

/** Takes entries one by one, so that one that fails does not hide the others. */
export function forEachSafely<T>(entries: Iterable<T>, take: (entry: T) => void) {
  for (const entry of entries) safely(() => take(entry));
}
