import { type ChildProcess, fork } from 'node:child_process';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import type { ReaderMessage, ReaderQuestion, ReaderWork } from './readerProcess';

/** A short malicious file can take hours and any amount of memory. */
const LONGEST_MS = 20_000;
const MOST_MEGABYTES = 1024;

/** Files that exceeded the limits, since lists keep asking for them. */
const givenUp = new Set<string>();

/** A child process that reads one file at a time, so that only the file that exceeds the limits is given up. */
function createReader() {
  let running: ChildProcess | null = null;
  let hear: (message?: ReaderMessage) => void = () => {};
  let last: Promise<unknown> = Promise.resolve();

  function start(): ChildProcess {
    const started = fork(join(__dirname, 'readerProcess.ts'), {
      execArgv: ['--import', 'tsx', `--max-old-space-size=${MOST_MEGABYTES}`],
      serialization: 'advanced',
    });
    started.on('message', (message: ReaderMessage) => running === started && hear(message));
    started.on('exit', () => {
      if (running !== started) return;
      running = null;
      hear();
    });
    // Lets the service end while the child process runs.
    started.unref();
    started.channel?.unref();
    return started;
  }

  async function ask(question: ReaderQuestion): Promise<unknown> {
    const asks = `${question.ask} ${question.about[0]}`;
    if (givenUp.has(asks)) throw new Error('It takes too much');
    running ??= start();
    const asked = running;
    const message = await new Promise<{ answer?: unknown } | undefined>((resolve) => {
      // A busy machine may take longer to start the process than the process may take to read a file.
      hear = (heard) =>
        heard?.begun ? wait(LONGEST_MS, undefined, { ref: false }).then(resolve) : resolve(heard);
      asked.send(question);
    });
    if (!message) {
      givenUp.add(asks);
      running = null;
      asked.kill('SIGKILL');
    }
    if (message?.answer === undefined) throw new Error('It can’t be read');
    return message.answer;
  }

  return (question: ReaderQuestion): Promise<unknown> => {
    const answer = last.then(() => ask(question));
    last = answer.catch(() => {});
    return answer;
  };
}

/** Lists request many drawings. A file that is being opened doesn't wait behind them. */
const drawings = createReader();
const files = createReader();

type Answer<Ask extends keyof ReaderWork> = Awaited<ReturnType<ReaderWork[Ask]>>;

export const askReader = <Ask extends keyof ReaderWork>(ask: Ask, ...about: Parameters<ReaderWork[Ask]>) =>
  (ask === 'drawing' ? drawings : files)({ ask, about }) as Promise<Answer<Ask>>;
