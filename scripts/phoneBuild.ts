import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { sourcesFingerprint } from './fingerprint';
import { run } from './processes';

const FOLDER = 'dist/phone';
const SCRIPTS = join(FOLDER, '_expo/static/js/android');
const MARK = join(FOLDER, '.fingerprint');

/** Builds a development bundle for Android, with names and React's warnings. Returns its path. */
export async function buildForPhone(): Promise<string> {
  const fingerprint = sourcesFingerprint();
  if (!existsSync(MARK) || readFileSync(MARK, 'utf8') !== fingerprint) {
    // Built in a folder of its own: other processes may be reading the last build.
    const fresh = `${FOLDER}-${process.pid}`;
    const { ok, output } = await run({
      name: 'phone build',
      command: `expo export --platform android --dev --no-minify --no-bytecode --output-dir ${fresh}`,
      env: { CI: '1' },
    });
    if (!ok) throw new Error(`The app could not be built for phones:\n${output.trim().slice(-4000)}`);
    writeFileSync(join(fresh, '.fingerprint'), fingerprint);
    rmSync(FOLDER, { recursive: true, force: true });
    renameSync(fresh, FOLDER);
  }
  return join(SCRIPTS, readdirSync(SCRIPTS)[0] ?? '');
}
