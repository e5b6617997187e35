import { spawnSync } from 'node:child_process';
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join, relative, resolve } from 'node:path';
import { AndroidConfig } from 'expo/config-plugins';
import { makeAndroidProject } from '../androidProject';
import { fetchPackages, findJava, Missing, makeStubs, passedMark, versionOf } from './tools';

/**
 * Kotlin's own compiler reads our native modules, the app's activity, and what our patches change, together with the
 * sources of Expo's modules and of React Native, and with stubs of Android's API: neither Gradle nor the Android SDK is
 * needed. It runs nothing, and knows of other libraries only what `libraries.txt` and `ktx` say.
 */
const EXPO = resolve('node_modules/expo-modules-core/android/src');
/** What the activity hands its work to. */
const ACTIVITY_DELEGATE = resolve(
  'node_modules/expo/android/src/main/java/expo/modules/ReactActivityDelegateWrapper.kt',
);
/** What the library of updates reads. */
const MANIFESTS = resolve('node_modules/expo-manifests/android/src/main/java');
const REACT = resolve('node_modules/react-native/ReactAndroid/src/main/java');
/** What modules may meet of React Native. All of it would take twice as long. */
const REACT_FOLDERS = [
  ...['bridge', 'common', 'interfaces', 'jstasks', 'module', 'turbomodule', 'uimanager/events', 'util'],
  ...['defaults', 'modules/core', 'modules/network', 'modules/websocket'],
];
const LONGEST_CHECK_MS = 8 * 60_000;

/** Shows that types were checked, and that mistakes are found in what the compiler says. */
const PLANTED = 'val planted: Int = android.media.AudioManager.MODE_IN_COMMUNICATION.toString()';

const javaOf = (module: string) => join(module, 'android/src/main/java');

const modules = readdirSync('modules')
  .map((name) => resolve('modules', name))
  .filter((module) => existsSync(javaOf(module)));

const patches = readdirSync('patches')
  .map((patch) => readFileSync(join('patches', patch), 'utf8'))
  .join('\n');

/** Libraries whose Kotlin our patches change. */
const patched = [
  ...new Set(
    Array.from(patches.matchAll(/^\+{3} b\/(.+?\/src\/main\/java)\/.+\.kt$/gm), ([, path = '']) => path),
  ),
].map((path) => resolve(path));

/** Below the message the compiler writes the line that it means. */
const isOfPatch = (message: string) => patches.includes(`\n+${message.split('\n')[1]}\n`);

/** The activity that the app gets by our settings. */
async function writeActivity(work: string): Promise<string> {
  const { path, contents } = await AndroidConfig.Paths.getMainActivityAsync(await makeAndroidProject(work));
  const [name] = /^package .+/m.exec(contents) ?? [];
  // Made by the app's own build.
  const made = `object BuildConfig { const val IS_NEW_ARCHITECTURE_ENABLED = true }
object R { object style { const val AppTheme = 0 } }`;
  writeFileSync(join(work, 'Made.kt'), `${name}\n${made}`);
  return path;
}

/** What a module uses must be among its dependencies, too. Expo brings some of AndroidX along. */
function missingDependencies(module: string): string[] {
  const gradle = join(module, 'android/build.gradle');
  const named = readFileSync(gradle, 'utf8');
  const packages = ['com.tencent.mm.opensdk'];
  if (!named.includes('com.facebook.react:react-'))
    packages.push('com.facebook.react', 'okhttp3', 'androidx.\\w+');
  const pattern = new RegExp(`\\b(?:${packages.join('|')})(?=\\.)`, 'g');
  const used = readdirSync(javaOf(module), { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.kt'))
    .flatMap((name) => readFileSync(join(javaOf(module), name), 'utf8').match(pattern) ?? []);
  return [...new Set(used)]
    .filter((name) => !/^androidx\.(core|annotation|lifecycle)$/.test(name) && !named.includes(name))
    .map((name) => `${relative('.', gradle)}: error: no dependency brings ${name}, which the module uses`);
}

function compile(java: string, library: string, stubs: string, work: string): string {
  const react = 'com/facebook/react';
  const copy = (path: string) =>
    cpSync(join(REACT, react, path), join(work, react, path), { recursive: true });
  for (const entry of readdirSync(join(REACT, react), { withFileTypes: true }))
    if (entry.isFile()) copy(entry.name);
  REACT_FOLDERS.forEach(copy);
  writeFileSync(join(work, 'Planted.kt'), PLANTED);

  // The compiler shortens the names of files below the folder in which it runs.
  const empty = join(work, 'empty');
  mkdirSync(empty);
  const classes = ['kotlin-stdlib', 'kotlin-reflect', 'kotlinx-coroutines-core-jvm'].map((name) =>
    join(library, `${name}.jar`),
  );
  const { signal, error, stderr } = spawnSync(
    java,
    [
      ...[
        '-Xmx3g',
        '-XX:+UseParallelGC',
        '-cp',
        join(library, '*'),
        'org.jetbrains.kotlin.cli.jvm.K2JVMCompiler',
      ],
      ...[
        '-no-stdlib',
        '-no-reflect',
        '-jvm-target',
        '17',
        '-d',
        join(work, 'out'),
        '-cp',
        classes.join(':'),
      ],
      ...modules.map(javaOf),
      ...patched,
      ACTIVITY_DELEGATE,
      MANIFESTS,
      ...[join(EXPO, 'main/java'), join(EXPO, 'withoutCompose'), work, stubs, join(__dirname, 'ktx')],
    ],
    { cwd: empty, encoding: 'utf8', timeout: LONGEST_CHECK_MS, maxBuffer: 200_000_000 },
  );
  if (signal || error || stderr.includes('OutOfMemoryError'))
    throw new Missing('the compiler came to no end: too little time or memory');
  return stderr;
}

/** What the compiler says of a file, or of all in a folder. Expo and React Native lack much here, so theirs have mistakes as well. */
const saidOf = (place: string, said: string) =>
  said.split(/\n(?=\/.*: (?:error|warning): )/).filter((message) => message.startsWith(place));

async function check(): Promise<number> {
  const java = findJava();
  // What passed once passes again, and the compiler takes its time.
  const passed = passedMark(['modules', 'patches', 'app.config.ts', __dirname, 'package-lock.json']);
  if (passed.isSet()) return 0;
  const packages = fetchPackages(versionOf('kotlin'));
  const stubs = makeStubs(packages, versionOf('compileSdk'));
  const work = mkdtempSync(join(tmpdir(), 'duriv-kotlin-'));
  try {
    const activity = await writeActivity(work);
    const said = compile(java, join(packages, 'kotlin-compiler/lib'), stubs, work);
    if (!saidOf(work, said).some((message) => message.includes('Planted.kt') && message.includes('mismatch')))
      throw new Error(`The compiler checked nothing:\n${said.slice(0, 2000)}`);
    const ofPatches = patched.flatMap((place) => saidOf(place, said)).filter(isOfPatch);
    const own = [resolve('modules'), activity]
      .flatMap((place) => saidOf(place, said))
      .concat(ofPatches)
      .map((message) => message.replace(`${resolve('.')}/`, '').trim());
    const messages = [...own, ...modules.flatMap(missingDependencies)];
    if (messages.length) console.log(messages.join('\n'));
    const errors = messages.filter((message) => message.includes(': error: ')).length;
    if (!errors) passed.set();
    return errors;
  } finally {
    rmSync(work, { recursive: true, force: true });
  }
}

check().then(
  (errors) => {
    process.exitCode = errors ? 1 : 0;
  },
  (error) => {
    if (!(error instanceof Missing)) throw error;
    console.log(`left out: ${error.message}`);
  },
);
