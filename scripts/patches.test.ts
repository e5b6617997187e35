import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const root = join(__dirname, '..');
const read = (...path: string[]) => readFileSync(join(root, ...path), 'utf8');

test('no patch of Android code is passed over for what a package brings ready-made', () => {
  const { buildFromSource } = JSON.parse(read('package.json')).expo.autolinking.android;
  const passedOver = readdirSync(join(root, 'patches')).filter((patch) => {
    const [, name = ''] = /^(.+)\+[^+]+$/.exec(patch) ?? [];
    if (!name.startsWith('expo') || !read('patches', patch).includes(`/${name}/android/`)) return false;
    const { publication } = JSON.parse(read('node_modules', name, 'expo-module.config.json')).android;
    return publication && !buildFromSource.includes(name);
  });
  expect(passedOver).toEqual([]);
});
