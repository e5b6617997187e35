import { Worker } from 'node:worker_threads';

/** Each library is loaded when it is first needed. */
const WORK = {
  pageSizes: async (path: string, most: number) => (await import('./pdf')).pageSizes(path, most),
  pagePicture: async (path: string, index: number, width: number) =>
    (await import('./pdf')).pagePicture(path, index, width),
  pdfWords: async (path: string) => (await import('./pdf')).pdfWords(path),
  docxText: async (path: string) => (await import('./docxText')).docxText(path),
  tables: async (path: string, name: string, language: string) =>
    (await import('./sheets')).tablesAsPage(path, name, language),
  archive: async (path: string, name: string) => (await import('./archives')).listArchive(path, name),
  member: async (path: string, name: string, member: string, place: string) =>
    (await import('./archives')).unpackMember(path, name, member, place),
  drawing: async (path: string, width: number) => (await import('./drawPicture')).drawPicture(path, width),
};
export type ReaderWork = typeof WORK;
export type ReaderQuestion = { ask: keyof ReaderWork; about: readonly unknown[] };

// A busy process doesn't notice that the service has ended, so another thread ends it.
const WATCH = `const { ppid, pid } = process;
setInterval(() => process.ppid === ppid || process.kill(pid, 'SIGKILL'), 1000);`;
new Worker(WATCH, { eval: true, execArgv: [] }).unref();

process.on('message', ({ ask, about }: ReaderQuestion) => {
  const work = WORK[ask] as (...about: readonly unknown[]) => Promise<unknown>;
  work(...about).then(
    (answer) => process.send?.({ answer }),
    () => process.send?.({}),
  );
});
