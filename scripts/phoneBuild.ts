import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { sourcesFingerprint } from './fingerprint';
import { run } from './processes';

const FOLDER = 'dist/phone';
const SCRIPTS = join(FOLDER, '_expo/static/js/android');
const MARK = join(FOLDER, '.fingerprint');

/** The scripts for Android as developers have them: with names and with React's warnings. Gives their file. */
export async function buildForPhone(): Promise<string> {
  const fingerprint = sourcesFingerprint();
  if (!existsSync(MARK) || readFileSync(MARK, 'utf8') !== fingerprint) {
    const { ok, output } = await run({
      name: 'phone build',
      command: `expo export --platform android --dev --no-minify --no-bytecode --output-dir ${FOLDER}`,
      env: { CI: '1' },
    });
    if (!ok) throw new Error(`The app could not be built for phones:\n${output.trim().slice(-4000)}`);
    writeFileSync(MARK, fingerprint);
  }
  return join(SCRIPTS, readdirSync(SCRIPTS)[0] ?? '');
}
