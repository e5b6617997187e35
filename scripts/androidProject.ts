import { execFileSync } from 'node:child_process';
import { join } from 'node:path';
import { compileModsAsync } from 'expo/config-plugins';
import config from '../app.config';

/**
 * Makes a new Android project with the changes of our own plugins, without those of libraries. Returns its
 * folder.
 */
export async function makeAndroidProject(folder: string): Promise<string> {
  execFileSync('tar', ['-xzf', 'node_modules/expo/template.tgz', '-C', folder]);
  const projectRoot = join(folder, 'package');
  await compileModsAsync(config, { projectRoot, platforms: ['android'] });
  return projectRoot;
}
