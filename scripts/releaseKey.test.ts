import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { compileModsAsync } from 'expo/config-plugins';
import config from '../app.config';

test('no release is signed with the key that every new project has', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-android-'));
  execFileSync('tar', ['-xzf', 'node_modules/expo/template.tgz', '-C', folder]);
  const projectRoot = join(folder, 'package');
  await compileModsAsync(config, { projectRoot, platforms: ['android'] });
  const gradle = readFileSync(join(projectRoot, 'android/app/build.gradle'), 'utf8');
  rmSync(folder, { recursive: true });
  const keys = [...gradle.matchAll(/signingConfig[ =]+(\S+)/g)].map(([, key]) => key);
  // What is said last holds.
  expect(keys.at(-1)).toBe('signingConfigs.release');
});
