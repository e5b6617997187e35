import { createHash } from 'node:crypto';
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';

const SOURCES = [
  'src',
  'public/index.html',
  'assets',
  'app.config.ts',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
  'patches',
];

/**
 * Changes when a file of the built app, tests aside, or a setting changes. Compares sizes and times, not
 * contents.
 */
export function sourcesFingerprint(): string {
  const hash = createHash('sha256');
  const visit = (path: string) => {
    const found = statSync(path);
    if (found.isDirectory()) for (const name of readdirSync(path).sort()) visit(join(path, name));
    else if (!/\.test\.tsx?$/.test(path)) hash.update(`${path}\0${found.size}\0${found.mtimeMs}\n`);
  };
  for (const source of SOURCES) visit(source);
  for (const [name, value] of Object.entries(process.env).sort()) {
    if (name.startsWith('DURIV_')) hash.update(`${name}=${value}\n`);
  }
  return hash.digest('hex');
}
