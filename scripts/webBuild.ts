import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { gzipSync } from 'node:zlib';
import { sourcesFingerprint } from './fingerprint';
import { run } from './processes';

export const WEB_FOLDER = resolve('dist/web');
const MARK = '.fingerprint';

const builtFrom = (folder: string) => {
  const mark = join(folder, MARK);
  return existsSync(mark) ? readFileSync(mark, 'utf8') : null;
};

/** Writes a compressed copy beside each file that it makes much smaller; the service sends that. */
function compressFiles(folder: string) {
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    const file = join(folder, name);
    if (/\.(m?js|css|ttf|svg)$/.test(name)) writeFileSync(`${file}.gz`, gzipSync(readFileSync(file)));
  }
}

/** Builds the app for the browser unless the last build has the same sources. Throws with the build's output. */
export async function buildForBrowser(say: (line: string) => void = console.log): Promise<void> {
  const fingerprint = sourcesFingerprint();
  if (builtFrom(WEB_FOLDER) === fingerprint) return;

  const started = Date.now();
  const seconds = () => Math.round((Date.now() - started) / 1000);
  say('Building the app for the browser (about 20 seconds) …');
  const progress = setInterval(() => say(`  still building, ${seconds()} s`), 10_000);
  // Built in a folder of its own, so that a running service never serves half a build.
  const fresh = resolve(`dist/web-${process.pid}`);
  const { ok, output } = await run({
    name: 'web build',
    command: `expo export --platform web --output-dir ${fresh}`,
    env: { CI: '1' },
  });
  clearInterval(progress);
  if (!ok) {
    rmSync(fresh, { recursive: true, force: true });
    throw new Error(
      `The app could not be built for the browser:\n${output.trim().split('\n').slice(-40).join('\n')}`,
    );
  }
  compressFiles(fresh);
  writeFileSync(join(fresh, MARK), fingerprint);
  // Open pages compare their own build with this file to notice a new version.
  const createdAt = Date.now();
  writeFileSync(join(fresh, 'build.json'), JSON.stringify({ id: createdAt.toString(36), createdAt }));
  rmSync(WEB_FOLDER, { recursive: true, force: true });
  renameSync(fresh, WEB_FOLDER);
  say(`Built in ${seconds()} s.`);
}
