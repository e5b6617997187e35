import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { transformFileSync } from '@babel/core';
import { androidManifest } from '../../scripts/androidManifest';
import { buildForPhone } from '../../scripts/phoneBuild';
import type { Declarations } from './declarations/declarations';
import { readExpo } from './declarations/expo';
import { packageFolders } from './declarations/packages';
import { readReactNative } from './declarations/reactNative';

const FOLDER = '.cache/phone';
const FILE = join(FOLDER, 'prepared.json');
const NATIVE = join(__dirname, 'native');

export type Prepared = {
  bundle: string;
  declarations: Declarations;
  native: Readonly<Record<string, string>>;
};

async function readManifests(): Promise<string> {
  const libraries = [...packageFolders(), ...readdirSync('modules').map((name) => join('modules', name))]
    .map((folder) => join(folder, 'android/src/main/AndroidManifest.xml'))
    .filter((file) => existsSync(file));
  return [await androidManifest(), ...libraries.map((file) => readFileSync(file, 'utf8'))].join('\n');
}

const readDeclarations = async (): Promise<Declarations> => {
  const { reactNative, views } = readReactNative();
  const { expo, views: expoViews } = readExpo();
  return { reactNative, expo, views: { ...views, ...expoViews }, manifest: await readManifests() };
};

const compile = (file: string) =>
  transformFileSync(join(NATIVE, file), { configFile: './test/babel.logic.js' })?.code ?? '';

/** Prepared once for all phones of a test run. */
export default async function prepare() {
  const prepared: Prepared = {
    bundle: await buildForPhone(),
    declarations: await readDeclarations(),
    native: Object.fromEntries(readdirSync(NATIVE).map((file) => [file, compile(file)])),
  };
  mkdirSync(FOLDER, { recursive: true });
  writeFileSync(`${FILE}.${process.pid}`, JSON.stringify(prepared));
  renameSync(`${FILE}.${process.pid}`, FILE);
}

export const readPrepared = (): Prepared => JSON.parse(readFileSync(FILE, 'utf8'));
