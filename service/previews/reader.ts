import { type ChildProcess, fork } from 'node:child_process';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import type { ReaderQuestion, ReaderWork } from './readerProcess';

/** A few letters can take hours to read, and more room than any machine has. */
const LONGEST_MS = 20_000;
const MOST_MEGABYTES = 1024;

type Message = { answer?: unknown };

let reader: ChildProcess | null = null;
let hear: (message?: Message) => void = () => {};
let last: Promise<unknown> = Promise.resolve();
/** What took too much once: lists ask for their pictures again and again. */
const givenUp = new Set<string>();

function startReader(): ChildProcess {
  const started = fork(join(__dirname, 'readerProcess.ts'), {
    execArgv: ['--import', 'tsx', `--max-old-space-size=${MOST_MEGABYTES}`],
    serialization: 'advanced',
  });
  started.on('message', (message: Message) => reader === started && hear(message));
  started.on('exit', () => {
    if (reader !== started) return;
    reader = null;
    hear();
  });
  // Who is listened to keeps the service from ending.
  started.unref();
  started.channel?.unref();
  return started;
}

async function askProcess(question: ReaderQuestion): Promise<unknown> {
  const asks = `${question.ask} ${question.about[0]}`;
  if (givenUp.has(asks)) throw new Error('It takes too much');
  reader ??= startReader();
  const asked = reader;
  const told = new Promise<Message | undefined>((resolve) => {
    hear = resolve;
  });
  asked.send(question);
  const message = await Promise.race([told, wait(LONGEST_MS, undefined, { ref: false })]);
  if (!message) {
    givenUp.add(asks);
    reader = null;
    asked.kill('SIGKILL');
  }
  if (message?.answer === undefined) throw new Error('It can’t be read');
  return message.answer;
}

type Answer<Ask extends keyof ReaderWork> = Awaited<ReturnType<ReaderWork[Ask]>>;

/**
 * Reads what somebody has made in a process beside the service, which goes on meanwhile. One file at a time: only the
 * one that takes too much is given up.
 */
export function askReader<Ask extends keyof ReaderWork>(
  ask: Ask,
  ...about: Parameters<ReaderWork[Ask]>
): Promise<Answer<Ask>> {
  const answer = last.then(() => askProcess({ ask, about }) as Promise<Answer<Ask>>);
  last = answer.catch(() => {});
  return answer;
}
