import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { makeAndroidProject } from './androidProject';

test('no release is signed with the key that every new project has', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-android-'));
  const gradle = readFileSync(join(await makeAndroidProject(folder), 'android/app/build.gradle'), 'utf8');
  rmSync(folder, { recursive: true });
  const keys = [...gradle.matchAll(/signingConfig[ =]+(\S+)/g)].map(([, key]) => key);
  // What is said last holds.
  expect(keys.at(-1)).toBe('signingConfigs.release');
});
