const LONGEST = 2000;

export type Fault = { kind: string; text: string };

/** Everything for which a phone would have thrown, warned or ended the app. */
const found: Fault[] = [];

export const takeFaults = () => found.splice(0);

export function fault(kind: string, text: unknown) {
  found.push({ kind, text: String(text).slice(0, LONGEST) });
}

type Reporter = { reportFatalError(error: unknown): void };

/** Wraps callbacks of the system: an error in one would end the app on a phone. */
export const guarded =
  <Given extends readonly unknown[]>(run: (...given: Given) => void) =>
  (...given: Given) => {
    try {
      run(...given);
    } catch (error) {
      const reporter: Reporter | undefined = Reflect.get(globalThis, 'ErrorUtils');
      if (reporter) reporter.reportFatalError(error);
      else fault('thrown', error instanceof Error ? error.stack : error);
    }
  };
