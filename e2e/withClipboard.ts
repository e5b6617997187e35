import { mkdir, rmdir } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const LOOK_MS = 20;

/** Journeys that run side by side share one clipboard: this lock lets only one copy at a time. */
export async function withClipboard<T>(use: () => Promise<T>): Promise<T> {
  const taken = join(tmpdir(), `clipboard-${encodeURIComponent(process.env.JOURNEY_BROWSER ?? '')}`);
  const take = () =>
    mkdir(taken).then(
      () => true,
      () => false,
    );
  while (!(await take())) await new Promise((resolve) => setTimeout(resolve, LOOK_MS));
  try {
    return await use();
  } finally {
    await rmdir(taken);
  }
}
