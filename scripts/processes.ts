import { spawn } from 'node:child_process';
import { join } from 'node:path';

export type Step = { name: string; command: string; env?: Readonly<Record<string, string>> };
export type StepResult = { name: string; ok: boolean; output: string; seconds: number };

/** Even slow machines print something within this time. */
const LONGEST_SILENCE_MINUTES = 15;

/**
 * Runs a command with the project's own tools and collects its output; `hear` gets each piece at once. A
 * command without output for too long is stopped and fails.
 */
export function run({ name, command, env }: Step, hear?: (piece: string) => void): Promise<StepResult> {
  const started = Date.now();
  return new Promise((resolve) => {
    const child = spawn(command, {
      shell: true,
      stdio: ['ignore', 'pipe', 'pipe'],
      env: {
        ...process.env,
        ...env,
        PATH: `${join(process.cwd(), 'node_modules/.bin')}:${process.env.PATH}`,
      },
    });
    let output = '';
    const keep = (piece: Buffer) => {
      output += piece.toString();
      hear?.(piece.toString());
      silence.refresh();
    };
    child.stdout.on('data', keep);
    child.stderr.on('data', keep);
    const end = (ok: boolean) => {
      clearTimeout(silence);
      resolve({ name, ok, output, seconds: (Date.now() - started) / 1000 });
    };
    const silence = setTimeout(() => {
      child.kill();
      output += `\nEnded: nothing moved for ${LONGEST_SILENCE_MINUTES} minutes.`;
      end(false);
    }, LONGEST_SILENCE_MINUTES * 60_000);
    child.on('close', (code) => end(code === 0));
  });
}

export const runAll = (steps: readonly Step[]) => Promise.all(steps.map((step) => run(step)));
