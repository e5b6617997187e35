import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';

/** Features may import each other, but never in a circle. */
const FEATURES = [
  'approvals',
  'auth',
  'chat',
  'cloud-browser',
  'community',
  'composer',
  'computers',
  'people',
  'routines',
  'rooms',
  'search',
  'settings',
  'sharing',
  'skills',
  'update',
  'usage',
  'viewer',
  'voice',
  'work',
] as const;

/** Folders of src/ from the lowest to the highest. A file imports from its own level or below. */
const LEVELS: readonly (readonly string[])[] = [
  ['lib', 'config'],
  ['platform'],
  ['i18n'],
  ['ui'],
  ['api', 'cache'],
  ['conversations'],
  ['navigation'],
  ['files'],
  ['render'],
  FEATURES,
  ['notifications', 'shell'],
  ['routes'],
];

/**
 * Parts of features that other features use: they never import the rest of their own feature, and count as
 * features of their own.
 */
const OWN_FEATURES = [
  'chat/menus/threadChanges',
  'chat/model-and-computer/useChatSelection',
  'chat/requests',
  'community/posts/openCommunityPublish',
  'community/posts/openPost',
  'community/posts/patchCachedPost',
  'community/texts',
  'composer/attachments',
  'composer/pictures',
  'composer/library-photos',
  'composer/drafts',
  'computers/run-location/localDeviceSelection',
  'routines/unsentEdits',
  'sharing/SharePasswordCard',
  'sharing/membership/membersQuery',
  'sharing/ShareNotice',
  'sharing/texts',
  'work/library',
];

/** Small files of pure rules that lower folders may import, though their subject lives higher up. */
const LEAVES = [
  'conversations/transcript/messageMetadata',
  'conversations/models/',
  'usage/credits/creditUnit',
  'usage/credits/planNames',
  'usage/credits/turnCost',
  'usage/operations/privateFolder',
  'update/calm/',
  'update/carry-over/reloadFlags',
  'auth/pendingReferral',
  'sharing/membership/chatPeople',
];

const DEVICE_LIBRARIES =
  /^(expo-(?!router|linear-gradient|image$|font|status-bar|constants|splash-screen)|@react-native-async-storage|@react-native-community\/netinfo|react-native-webview|@react-native-google-signin)/;
const DEVICE_PARTS = /\b(AppState|Keyboard|BackHandler|Linking|PermissionsAndroid|Vibration|NativeModules)\b/;
const TEXT_PARTS = /\b(Text|TextInput)\b/;
const FROZEN_TEXTS = /\b(t|inlineText|inlineFmt)\b/;

const IMPORT = /^(?:import|export(?= [{*]))\s+(type\s+)?([^'";]*?)(?:\s*from\s*)?['"]([^'"]+)['"]/gm;

const levelOf = (path: string) => {
  const top = path.split('/')[0]?.replace(/\.\w+$/, '') ?? '';
  return LEVELS.findIndex((level) => level.includes(top));
};
const isLeaf = (path: string) =>
  LEAVES.some((leaf) => (leaf.endsWith('/') ? path.startsWith(leaf) : path === leaf));

const targetOf = (path: string, from: string) =>
  from.startsWith('@/') ? from.slice(2) : from.startsWith('.') ? join(dirname(path), from) : null;

const featureOf = (path: string) =>
  OWN_FEATURES.find((own) => `${path.replace(/\.tsx?$/, '')}/`.startsWith(`${own}/`)) ??
  FEATURES.find((folder) => path.startsWith(`${folder}/`));

export type Use = { from: string; to: string; file: string };

/** Our own files that a file needs at run time. Tests may import anything. */
const targetsOf = (path: string, source: string) =>
  /\.test\.tsx?$/.test(path)
    ? []
    : [...source.matchAll(IMPORT)].flatMap(([, typeOnly, , module = '']) =>
        typeOnly ? [] : (targetOf(path, module) ?? []),
      );

/** The features that a file imports. Pure rules (LEAVES) can't close a circle and don't count. */
export function featureUses(path: string, source: string): Use[] {
  const from = featureOf(path);
  if (!from) return [];
  return targetsOf(path, source).flatMap((target) => {
    const to = isLeaf(target) ? undefined : featureOf(target);
    return to && to !== from ? [{ from, to, file: path }] : [];
  });
}

/** Imports within a feature, as pairs of the folders or files in which the two paths part. */
export function neighbourUses(path: string, source: string): Use[] {
  const own = path.replace(/(\.web)?\.tsx?$/, '').split('/');
  return targetsOf(path, source).flatMap((target) => {
    const other = target.split('/');
    const parting = own.findIndex((part, at) => part !== other[at]);
    const place = (parts: readonly string[]) => parts.slice(0, parting + 1).join('/');
    return parting > 0 ? [{ from: place(own), to: place(other), file: path }] : [];
  });
}

export function findCircle(uses: readonly Use[]): readonly Use[] | null {
  const usesOf = new Map<string, Use[]>();
  for (const use of uses) usesOf.set(use.from, [...(usesOf.get(use.from) ?? []), use]);
  let shortest: readonly Use[] | null = null;
  for (const start of usesOf.keys()) {
    // A breadth-first search: the map grows while it is walked through.
    const ways = new Map<string, readonly Use[]>([[start, []]]);
    for (const [place, way] of ways) {
      for (const use of usesOf.get(place) ?? []) {
        const longer = [...way, use];
        if (use.to === start && longer.length < (shortest?.length ?? Infinity)) shortest = longer;
        if (!ways.has(use.to)) ways.set(use.to, longer);
      }
    }
  }
  return shortest;
}

export function importFaults(path: string, source: string): string[] {
  const faults: string[] = [];
  const own = path.replace(/(\.web)?\.tsx?$/, '');
  const isTest = /\.test\.tsx?$/.test(path);
  const folder = path.split('/')[0];

  for (const [, typeOnly, names = '', from = ''] of source.matchAll(IMPORT)) {
    if (typeOnly || isTest) continue;
    const target = targetOf(path, from);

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
  const features: Use[] = [];
  const neighbours: Use[] = [];
  const visit = (folder: string) => {
    for (const entry of readdirSync(folder, { withFileTypes: true })) {
      const full = join(folder, entry.name);
      if (entry.isDirectory()) visit(full);
      else if (/\.tsx?$/.test(entry.name)) {
        const path = relative(root, full);
        const source = readFileSync(full, 'utf8');
        features.push(...featureUses(path, source));
        neighbours.push(...neighbourUses(path, source));
        for (const fault of importFaults(path, source)) faults.push(`src/${path} ${fault}`);
      }
    }
  };
  visit(root);
  for (const [what, uses] of [
    ['Features', features],
    ['Folders', neighbours],
  ] as const) {
    const way = findCircle(uses)?.map(({ from, to, file }) => `${from} uses ${to} (${file})`);
    if (way) faults.push(`${what} use each other in a circle: ${way.join(', ')}`);
  }
  return faults;
}
