import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const MODULES = 'node_modules';

export const packageFolders = (): string[] =>
  readdirSync(MODULES)
    .flatMap((name) =>
      name.startsWith('@') ? readdirSync(join(MODULES, name)).map((own) => join(name, own)) : [name],
    )
    .map((name) => join(MODULES, name))
    .filter((folder) => existsSync(join(folder, 'package.json')));

export const aboutPackage = (folder: string) =>
  JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));

export const filesBelow = (folder: string, name: RegExp): string[] =>
  existsSync(folder)
    ? readdirSync(folder, { recursive: true, encoding: 'utf8' })
        .map((file) => join(folder, file))
        .filter((file) => name.test(file) && !/__tests__|\.d\.ts$/.test(file))
    : [];
