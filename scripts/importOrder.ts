import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';

/** Folders of src/ from the lowest to the highest. A file imports from its own level or below. */
const LEVELS: readonly (readonly string[])[] = [
  ['lib', 'config'],
  ['platform'],
  ['i18n'],
  ['ui'],
  ['api', 'cache'],
  ['conversations'],
  ['render'],
  ['viewer', 'composer'],
  [
    'auth',
    'browser',
    'chat',
    'community',
    'computers',
    'routines',
    'rooms',
    'search',
    'settings',
    'sharing',
    'skills',
    'update',
    'usage',
    'voice',
    'work',
  ],
  ['shell'],
  ['routes'],
];

/** Small files that lower folders need, though their subject lives higher up: they know nothing but rules. */
const LEAVES = [
  'conversations/timestamps',
  'conversations/turns/resumeProofs',
  'conversations/threads/threadsWindow',
  'conversations/threads/conversationTitles',
  'conversations/threads/goneChats',
  'conversations/transcript/transcriptOrder',
  'conversations/transcript/messageMetadata',
  'conversations/models/modelCatalogue',
  'conversations/models/chatModels',
  'conversations/models/mainlandSite',
  'usage/credits/creditUnit',
  'update/calm/',
  'update/carry-over/reloadFlags',
  'auth/pendingReferral',
  'shell/launch/onboardedFlag',
  'shell/navigator/openRoutes',
  'shell/navigator/signedOutRoute',
];

const DEVICE_LIBRARIES =
  /^(expo-(?!router|linear-gradient|image$|font|status-bar|constants|splash-screen)|@react-native-async-storage|@react-native-community\/netinfo|react-native-webview|@react-native-google-signin)/;
const DEVICE_PARTS = /\b(AppState|Keyboard|BackHandler|Linking|PermissionsAndroid|Vibration|NativeModules)\b/;
const TEXT_PARTS = /\b(Text|TextInput)\b/;
const FROZEN_TEXTS = /\b(t|inlineText|inlineFmt)\b/;

const IMPORT = /^import\s+(type\s+)?([^'"]*?)(?:\s*from\s*)?['"]([^'"]+)['"]/gm;

const levelOf = (path: string) => {
  const top = path.split('/')[0]?.replace(/\.\w+$/, '') ?? '';
  return LEVELS.findIndex((level) => level.includes(top));
};
const isLeaf = (path: string) =>
  LEAVES.some((leaf) => (leaf.endsWith('/') ? path.startsWith(leaf) : path === leaf));

/** What is wrong with the imports of one file of src/, as sentences. */
export function importFaults(path: string, source: string): string[] {
  const faults: string[] = [];
  const own = path.replace(/(\.web)?\.tsx?$/, '');
  const isTest = /\.test\.tsx?$/.test(path);
  const folder = path.split('/')[0];

  for (const [, typeOnly, names = '', from = ''] of source.matchAll(IMPORT)) {
    if (typeOnly || isTest) continue;
    const target = from.startsWith('@/')
      ? from.slice(2)
      : from.startsWith('.')
        ? join(dirname(path), from)
        : null;

    if (target !== null) {
      const [here, there] = [levelOf(path), levelOf(target)];
      const allowed = isLeaf(own)
        ? there <= levelOf('ui') || isLeaf(target) || target === 'api/session/session'
        : there <= here || isLeaf(target);
      if (!allowed) faults.push(`imports upwards from ${target}`);
    }
    if (folder !== 'platform' && DEVICE_LIBRARIES.test(from))
      faults.push(`imports ${from} outside platform/`);
    if (from === 'react-native') {
      if (folder !== 'platform' && DEVICE_PARTS.test(names))
        faults.push(`takes ${names.match(DEVICE_PARTS)?.[0]} from react-native outside platform/`);
      if (!path.startsWith('ui/text/') && TEXT_PARTS.test(names))
        faults.push('takes Text or TextInput from react-native; they come from ui/text/Text');
    }
    if (
      path.endsWith('.tsx') &&
      target?.startsWith('i18n/') &&
      folder !== 'i18n' &&
      FROZEN_TEXTS.test(names.replace(/\btype\s+\w+/g, ''))
    ) {
      faults.push('takes texts that keep their first language; use useTranslation() or useCopy()');
    }
  }
  return faults;
}

export function checkImports(root: string): string[] {
  const faults: string[] = [];
  const visit = (folder: string) => {
    for (const entry of readdirSync(folder, { withFileTypes: true })) {
      const full = join(folder, entry.name);
      if (entry.isDirectory()) visit(full);
      else if (/\.tsx?$/.test(entry.name)) {
        const path = relative(root, full);
        for (const fault of importFaults(path, readFileSync(full, 'utf8')))
          faults.push(`src/${path} ${fault}`);
      }
    }
  };
  visit(root);
  return faults;
}
