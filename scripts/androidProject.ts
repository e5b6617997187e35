import { execFileSync } from 'node:child_process';
import { join } from 'node:path';
import { compileModsAsync } from 'expo/config-plugins';
import config from '../app.config';

/** A new Android project with the changes that our own settings make to it, not those of libraries. Gives its root. */
export async function makeAndroidProject(folder: string): Promise<string> {
  execFileSync('tar', ['-xzf', 'node_modules/expo/template.tgz', '-C', folder]);
  const projectRoot = join(folder, 'package');
  await compileModsAsync(config, { projectRoot, platforms: ['android'] });
  return projectRoot;
}
