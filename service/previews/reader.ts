import { once } from 'node:events';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { Worker } from 'node:worker_threads';
import type { PdfQuestion, PdfWork } from './pdfWorker';

/** A few letters can draw for hours. */
const LONGEST_MS = 20_000;
const MOST_MEGABYTES = 1024;

let worker: Worker | null = null;
let last: Promise<unknown> = Promise.resolve();

function startWorker(): Worker {
  const modules = [require.resolve('tsx/cjs'), join(__dirname, 'pdfWorker.ts')];
  const script = modules.map((path) => `require(${JSON.stringify(path)});`).join('');
  const limits = { maxOldGenerationSizeMb: MOST_MEGABYTES };
  const started = new Worker(script, { eval: true, resourceLimits: limits });
  // Also between questions: what nobody hears would end the service.
  started.on('error', () => {
    worker = null;
  });
  return started;
}

/** What took too long once: lists ask for their pictures again and again. */
const givenUp = new Set<string>();

type Message<Answer> = { answer?: Answer };

async function askWorker<Answer>(question: PdfQuestion): Promise<Answer> {
  const asks = `${question.ask} ${question.path}`;
  if (givenUp.has(asks)) throw new Error('It takes too long');
  worker ??= startWorker();
  const asked = worker;
  asked.postMessage(question);
  const told: Promise<Message<Answer>[]> = once(asked, 'message');
  // Who is listened to keeps the service from ending.
  asked.unref();
  const [message] = await Promise.race([told, wait(LONGEST_MS, [], { ref: false })]).catch(() => []);
  if (!message) {
    givenUp.add(asks);
    worker = null;
    void asked.terminate();
  }
  if (message?.answer === undefined) throw new Error('It can’t be read');
  return message.answer;
}

type Numbers<Ask extends keyof PdfWork> =
  Parameters<PdfWork[Ask]> extends [unknown, ...infer Rest extends number[]] ? Rest : never;

/** Reads a PDF beside the service, which goes on meanwhile. One at a time: only the one that takes too long is given up. */
export function askPdf<Ask extends keyof PdfWork>(path: string, ask: Ask, ...numbers: Numbers<Ask>) {
  const answer = last.then(() => askWorker<Awaited<ReturnType<PdfWork[Ask]>>>({ path, ask, numbers }));
  last = answer.catch(() => {});
  return answer;
}
