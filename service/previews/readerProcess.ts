/*
 * Runs as the child process of `reader.ts` and answers its questions by message. For each, it
 * loads the library, reports that it has begun, then sends the answer. The asker's time limit
 * starts at `begun`, so loading doesn't count towards it. Any failure sends a message without an
 * answer, which the asker turns into an error.
 */
import { Worker } from 'node:worker_threads';

/** Each library is loaded when it is first needed. */
const WORK = {
  pageSizes: async () => (await import('./pdf')).pageSizes,
  pagePicture: async () => (await import('./pdf')).pagePicture,
  pdfWords: async () => (await import('./pdf')).pdfWords,
  docxText: async () => (await import('./docxText')).docxText,
  tables: async () => (await import('./sheets')).tablesAsPage,
  archive: async () => (await import('./archives')).listArchive,
  member: async () => (await import('./archives')).unpackMember,
  drawing: async () => (await import('./drawPicture')).drawPicture,
};
/**
 * Derived from WORK, so a new entry there can be asked for at once, with its parameters and answer
 * typed.
 */
export type ReaderWork = { [Ask in keyof typeof WORK]: Awaited<ReturnType<(typeof WORK)[Ask]>> };
export type ReaderQuestion = { ask: keyof ReaderWork; about: readonly unknown[] };
export type ReaderMessage = { begun: true } | { begun?: undefined; answer?: unknown };

// A busy process doesn't notice that the service has ended, so another thread ends it.
const WATCH = `const { ppid, pid } = process;
setInterval(() => process.ppid === ppid || process.kill(pid, 'SIGKILL'), 1000);`;
new Worker(WATCH, { eval: true, execArgv: [] }).unref();

const send = (message: ReaderMessage) => process.send?.(message);

process.on('message', async ({ ask, about }: ReaderQuestion) => {
  try {
    const work = (await WORK[ask]()) as (...about: readonly unknown[]) => unknown;
    send({ begun: true });
    send({ answer: await work(...about) });
  } catch {
    send({});
  }
});
