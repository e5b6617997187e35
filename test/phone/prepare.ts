import { mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { transformFileSync } from '@babel/core';
import { buildForPhone } from '../../scripts/phoneBuild';
import type { Declarations } from './declarations/declarations';
import { readExpo } from './declarations/expo';
import { readReactNative } from './declarations/reactNative';

const FOLDER = '.cache/phone';
const FILE = join(FOLDER, 'prepared.json');
const NATIVE = join(__dirname, 'native');

export type Prepared = {
  bundle: string;
  declarations: Declarations;
  /** The native side's own files, ready to run. */
  native: Readonly<Record<string, string>>;
};

const readDeclarations = (): Declarations => {
  const { reactNative, views } = readReactNative();
  const { expo, views: expoViews } = readExpo();
  return { reactNative, expo, views: { ...views, ...expoViews } };
};

const compile = (file: string) =>
  transformFileSync(join(NATIVE, file), { configFile: './test/babel.logic.js' })?.code ?? '';

/** What all phones of a run have in common. */
export default async function prepare() {
  const prepared: Prepared = {
    bundle: await buildForPhone(),
    declarations: readDeclarations(),
    native: Object.fromEntries(readdirSync(NATIVE).map((file) => [file, compile(file)])),
  };
  mkdirSync(FOLDER, { recursive: true });
  writeFileSync(`${FILE}.${process.pid}`, JSON.stringify(prepared));
  renameSync(`${FILE}.${process.pid}`, FILE);
}

export const readPrepared = (): Prepared => JSON.parse(readFileSync(FILE, 'utf8'));
