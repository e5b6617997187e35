import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { makeAndroidProject } from './androidProject';

test('no release is signed with the key that every new project has', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-android-'));
  const gradle = readFileSync(join(await makeAndroidProject(folder), 'android/app/build.gradle'), 'utf8');
  rmSync(folder, { recursive: true });
  const keys = [...gradle.matchAll(/signingConfig[ =]+(\S+)/g)].map(([, key]) => key);
  // Gradle uses the last value.
  expect(keys.at(-1)).toBe('signingConfigs.release');
});

const readSettings = (name: string, value: string) => {
  jest.replaceProperty(process, 'env', { ...process.env, [name]: value });
  jest.isolateModules(() => require('../app.config'));
};

test('a key that lies where the next build deletes it is refused', () => {
  expect(() => readSettings('DURIV_KEYSTORE', 'android/app/release.jks')).toThrow('must lie elsewhere');
  readSettings('DURIV_KEYSTORE', '../android/release.jks');
});

test('no app carries the key that its updates are signed with', () => {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-certificate-'));
  const file = join(folder, 'updates.pem');
  writeFileSync(file, '-----BEGIN CERTIFICATE-----\n');
  readSettings('DURIV_UPDATE_CERTIFICATE', file);
  writeFileSync(file, '-----BEGIN CERTIFICATE-----\n-----BEGIN PRIVATE KEY-----\n');
  expect(() => readSettings('DURIV_UPDATE_CERTIFICATE', file)).toThrow('private key');
  rmSync(folder, { recursive: true });
});
