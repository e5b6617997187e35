import { isDeepStrictEqual } from 'node:util';

const PATIENCE_MS = 60_000;
const LOOK_MS = 50;

export async function becomes<T>(look: () => Promise<T>, wanted: T) {
  const end = performance.now() + PATIENCE_MS;
  for (;;) {
    // Evaluating in a page that is navigating throws.
    const seen = await look().catch((failure: unknown) => failure);
    if (isDeepStrictEqual(seen, wanted)) return;
    if (performance.now() > end) expect(seen).toEqual(wanted);
    await new Promise((resolve) => setTimeout(resolve, LOOK_MS));
  }
}

/** Polls until the value stays the same for a while. */
export async function comesToRest<T>(look: () => Promise<T>, restMs = 300): Promise<T> {
  let seen = await look();
  for (let since = performance.now(); performance.now() - since < restMs; ) {
    await new Promise((resolve) => setTimeout(resolve, LOOK_MS));
    const now = await look();
    if (!isDeepStrictEqual(now, seen)) since = performance.now();
    seen = now;
  }
  return seen;
}
