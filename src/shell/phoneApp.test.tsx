/*
 * Runs the routed app in Jest against a real service process and fails on what a phone would draw
 * wrongly or crash on. The setup starts the service on a temporary data folder, reads its two
 * origins from its output, signs in over HTTP and loads the route files. The test then walks from
 * screen to screen and compares the faults found in the rendered tree, along with the collected
 * `console.error` messages, with an empty list. Nothing clears `faults`, so one logged error also
 * fails the checks of the screens after it.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { type IncomingMessage, request } from 'node:http';
import { tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { text } from 'node:stream/consumers';
import 'react-native-gesture-handler/jestSetup';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { processColor, StyleSheet } from 'react-native';
import type { ReactTestRendererJSON } from 'react-test-renderer';

jest.mock('react-native/Libraries/Animated/NativeAnimatedModule', () => ({
  __esModule: true,
  default: jest.requireActual('@test/nativeAnimations').nativeAnimations,
}));
jest.mock('react-native-pdf', () => 'Pdf');
jest.mock('react-native-enriched-markdown', () => jest.requireActual('react-native-enriched-markdown/jest'));
jest.mock('react-native-reanimated', () => jest.requireActual('react-native-reanimated/mock'));
jest.mock('@/platform/files/fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));
jest.mock('@/platform/system/apkInstaller', () => jest.requireActual('@test/platform/system/apkInstaller'));
jest.mock('@/platform/system/random', () => jest.requireActual('@test/platform/system/random'));
jest.mock('@/platform/storage/secureStorage', () =>
  jest.requireActual('@test/platform/storage/secureStorage'),
);
jest.mock('@/platform/sound/audioRecorder', () => ({ useFileRecorder: () => null }));
jest.mock('@/platform/pictures/imageSize', () => ({ imageSize: async () => ({ width: 320, height: 240 }) }));
// The promise never settles, so a screen that opens a stream keeps waiting instead of reporting a
// failure.
jest.mock('@/platform/network/streamingRequest', () => ({ streamingRequest: () => new Promise(() => {}) }));

jest.mock('expo-linking', () => ({
  ...jest.requireActual('expo-linking'),
  createURL: (path: string) => `duriv://${path}`,
  addEventListener: () => ({ remove() {} }),
}));

const ROUTES = join(__dirname, '../routes');
/** On a busy machine without a cache, transforming all modules takes minutes. */
const TIMEOUT_MS = 480_000;

type Call = { method?: string; headers?: Record<string, string>; body?: string; signal?: AbortSignal };

/** React Native's own `fetch` needs a phone. */
async function callServer(url: string, { body, signal, ...options }: Call = {}) {
  // `agent: false` gives the call a connection of its own, so none is left waiting in a pool when
  // the service is stopped.
  const answer = await new Promise<IncomingMessage>((resolve, reject) => {
    const call = request(url, { ...options, agent: false }, resolve);
    call.on('error', reject);
    // Destroying the call with an error triggers the `error` handler above, which rejects the
    // promise.
    signal?.addEventListener('abort', () => call.destroy(new Error('Aborted')));
    call.end(body);
  });
  // A stream can be consumed only once. It is read here right away and the promise is kept, so
  // `text()` and `json()` may both be called, in either order.
  const whole = text(answer);
  // Node stores header names in lower case, so `get` lowers the name it is asked for and returns
  // null for a missing one, as the `fetch` standard does.
  const { statusCode: status = 0, headers } = answer;
  return {
    status,
    ok: status >= 200 && status < 300,
    headers: { get: (name: string) => headers[name.toLowerCase()] ?? null },
    text: () => whole,
    json: async () => JSON.parse(await whole),
  };
}

const dataFolder = mkdtempSync(join(tmpdir(), 'duriv-phone-'));
let service: ChildProcess;
const faults: string[] = [];
/**
 * Compared with the start of the joined arguments. React passes its format string first, so `%s`
 * has to stay in these texts just as it is.
 */
const IGNORED_WARNINGS = [
  // Covered screens stay suspended until they are shown again.
  'A component suspended inside an `act` scope',
  // Timers and animations update screens outside of `act`.
  'An update to %s inside a test was not wrapped in act',
];

beforeAll(async () => {
  const env = { ...process.env, DURIV_PORTS: '0,0', DURIV_DATA: dataFolder };
  service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], { env });
  // The output can come in several pieces, so they are joined and searched again from the start.
  // The order of the addresses counts: the first is taken as the international origin, the second
  // as the mainland one.
  const [internationalOrigin, mainlandOrigin] = await new Promise<string[]>((resolve) => {
    let said = '';
    service.stdout?.on('data', (piece) => {
      said += piece;
      const origins = said.match(/http:\S+/g) ?? [];
      if (origins.length > 1) resolve(origins);
    });
  });
  // The modules of the app are required only after this line, so they find the settings and
  // `fetch` even if they read them while loading.
  Object.assign(globalThis, { durivSettings: { internationalOrigin, mainlandOrigin }, fetch: callServer });
  jest.spyOn(console, 'error').mockImplementation((...said) => {
    const fault = said.join(' ');
    if (!IGNORED_WARNINGS.some((start) => fault.startsWith(start))) faults.push(fault);
  });

  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  const {
    secureStorage,
  }: typeof import('@/platform/storage/secureStorage') = require('@/platform/storage/secureStorage');
  const signedIn = await callServer(`${internationalOrigin}/api/login-with-password`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ account: 'anna@example.com', password: 'password1' }),
  });
  const { user, access_token, refresh_token } = await signedIn.json();
  // The account and the onboarding mark are stored before anything renders, because the test
  // expects "/" to lead straight to Anna's welcome.
  await session.setAuth(user, access_token, refresh_token);
  await secureStorage.setItem('duriv.onboarded', '1');
  // Jest keeps loaded modules for the whole test file, so the slow first load is spent here and
  // not inside the waits of the test.
  for (const file of routeFiles()) routes(file);
}, TIMEOUT_MS);

afterAll(async () => {
  // Listening before the kill makes sure that the exit is not missed. The folder is deleted only
  // after that, since a running service could still write to it.
  const ended = once(service, 'exit');
  service.kill();
  await ended;
  rmSync(dataFolder, { recursive: true, force: true });
});

/**
 * Paths are relative to `ROUTES` at any depth: a file `b.tsx` in the folder `a` gives `./a/b.tsx`,
 * the form of key that `routes` joins to the folder again.
 */
function routeFiles(folder = ROUTES): string[] {
  return readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const path = join(folder, entry.name);
    return entry.isDirectory() ? routeFiles(path) : [`./${relative(ROUTES, path)}`];
  });
}

/**
 * Has the shape of Metro's `require.context`, which `ExpoRoot` takes as its `context`: a function
 * that loads a file by its key, with `keys`, `resolve` and `id` attached.
 */
const routes = Object.assign((file: string) => require(join(ROUTES, file)), {
  keys: () => routeFiles(),
  resolve: (file: string) => file,
  id: 'routes',
});

type Rendered = ReactTestRendererJSON | ReactTestRendererJSON[] | string | null;

/** Text outside of a `Text` component works in browsers but crashes phones. */
function wordsOutsideTexts(drawn: Rendered, inText = false): string[] {
  if (typeof drawn === 'string') return inText ? [] : [drawn];
  if (Array.isArray(drawn)) return drawn.flatMap((one) => wordsOutsideTexts(one, inText));
  // Once a parent's type contains "Text", the flag stays set for everything below it, so nested
  // views inside a text are not reported.
  return (drawn?.children ?? []).flatMap((child) =>
    wordsOutsideTexts(child, inText || /Text/.test(drawn?.type ?? '')),
  );
}

/**
 * Approximates what a screen reader would say. A label replaces the text of the children, even an
 * empty label, and a hidden subtree counts as silent.
 */
const textIn = (drawn: Rendered): string => {
  if (typeof drawn === 'string') return drawn;
  if (Array.isArray(drawn)) return drawn.map(textIn).join('');
  if (!drawn || drawn.props.importantForAccessibility === 'no-hide-descendants') return '';
  return drawn.props.accessibilityLabel ?? (drawn.children ?? []).map(textIn).join('');
};

function namelessButtons(drawn: Rendered): string[] {
  if (!drawn || typeof drawn === 'string') return [];
  if (Array.isArray(drawn)) return drawn.flatMap(namelessButtons);
  // Hidden views are skipped with all their children, since no screen reader reaches them.
  if (drawn.props['aria-hidden']) return [];
  const { accessible, accessibilityRole } = drawn.props;
  // Both properties are needed: a view with a role that is not `accessible` is not reported
  // itself, but its children are still searched.
  const isNameless = accessible && accessibilityRole && textIn(drawn).trim() === '';
  return [
    ...(isNameless ? [JSON.stringify(drawn.props)] : []),
    ...(drawn.children ?? []).flatMap(namelessButtons),
  ];
}

const viewsIn = (drawn: Rendered): ReactTestRendererJSON[] => {
  if (!drawn || typeof drawn === 'string') return [];
  if (Array.isArray(drawn)) return drawn.flatMap(viewsIn);
  return [drawn, ...(drawn.children ?? []).flatMap(viewsIn)];
};

/**
 * Matches whole names, such as `minWidth`, `paddingLeft` and `rowGap`, but not `lineHeight`,
 * because the pattern is anchored at both ends.
 */
const LENGTH_STYLES =
  /^(((min|max)?(width|height))|top|right|bottom|left|flexBasis|(margin|padding)\w*|\w*gap)$/i;
const KEYWORDS: Readonly<Record<string, readonly unknown[]>> = {
  display: ['flex', 'none', 'contents'],
  overflow: ['visible', 'hidden', 'scroll'],
  position: ['absolute', 'relative', 'static'],
};

function isUnknownStyle(name: string, value: unknown): boolean {
  if (value === undefined || value === null) return false;
  if (typeof value === 'number' && !Number.isFinite(value)) return true;
  // `processColor` gives null or undefined for a colour that it cannot read, and the loose
  // comparison catches both.
  if (/color$/i.test(name)) return processColor(value as string) == null;
  // Numbers have passed by now. Of the strings, `50%` and `auto` are accepted, while `12px` and
  // `calc(100% - 8px)` are reported, as they only work in browsers.
  if (typeof value === 'string' && LENGTH_STYLES.test(name)) return !/^(auto|-?[\d.]+%)$/.test(value);
  // A name without a list gives undefined, which is not `false`, so styles that are not covered
  // here pass.
  return KEYWORDS[name]?.includes(value) === false;
}

/**
 * Flattening first means that only the value that wins is checked, not one that a later style
 * overrides. A fault reads like `View width: 12px`.
 */
const unknownStyles = (drawn: Rendered) =>
  viewsIn(drawn).flatMap(({ type, props }) =>
    Object.entries(StyleSheet.flatten(props.style) ?? {}).flatMap(([name, value]) =>
      isUnknownStyle(name, value) ? [`${type} ${name}: ${value}`] : [],
    ),
  );

/** Phones draw press ripples as rectangles, unless the view clips its content. */
const squareRipples = (drawn: Rendered) =>
  viewsIn(drawn).flatMap(({ props }) => {
    const { borderRadius, overflow } = StyleSheet.flatten(props.style) ?? {};
    // Clipping only counts for a ripple in the foreground. A view with `borderRadius: 8`,
    // `overflow: 'hidden'` and a background ripple is therefore still reported, unless the ripple
    // is borderless.
    const isCut = props.nativeForegroundAndroid && overflow === 'hidden';
    const ripple = props.nativeBackgroundAndroid ?? props.nativeForegroundAndroid;
    return borderRadius && ripple && !ripple.borderless && !isCut ? [JSON.stringify(props)] : [];
  });

const faultsOnScreen = () => {
  const drawn = screen.toJSON();
  return [
    ...wordsOutsideTexts(drawn),
    ...namelessButtons(drawn),
    ...unknownStyles(drawn),
    ...squareRipples(drawn),
    ...faults,
  ];
};

test(
  'the app as it is built for phones starts, and its screens open',
  async () => {
    // Required here and not imported at the top, because imports would run before the setup has
    // set the globals.
    const { FEATURES }: typeof import('./gallery/FeatureGallery') = require('./gallery/FeatureGallery');
    const { ExpoRoot, router }: typeof import('expo-router') = require('expo-router');
    const { config }: typeof import('@/config') = require('@/config');
    const notebook = `${config.webOrigin}/api/apps/view/a3000000-0000-4000-8000-000000000006/`;
    render(<ExpoRoot context={routes} location="/" />);
    await screen.findByText('Welcome back, Anna');

    fireEvent.press(screen.getByRole('button', { name: 'Menu' }));
    await screen.findByText('Files & creations');
    // The query skips elements that are hidden from screen readers, so it finds nothing even if
    // the covered screen is still mounted.
    expect(screen.queryByText('Welcome back, Anna')).toBeNull();
    fireEvent.press(screen.getByLabelText('Close', { includeHiddenElements: true }));
    await screen.findByText('Welcome back, Anna');

    // Each path is paired with words that must appear on its screen. `/./` accepts any text.
    for (const [path, words] of [
      ['/settings', 'Appearance'],
      ['/chat/c0000000-0000-4000-8000-000000000004', 'One of everything'],
      ['/profile', 'Change photo'],
      ['/computers', /./],
      ['/voice-settings', 'Clone a voice'],
      ['/avatar-settings', 'My avatars'],
      ['/my-voices', 'No cloned voices yet'],
      ['/projects', 'A weekend away'],
      ['/project/e0000000-0000-4000-8000-000000000001', 'Trip to Lisbon'],
      ['/app-site/a1000000-0000-4000-8000-000000000001', 'Unpublish'],
      [`/app-run?title=Notebook&url=${encodeURIComponent(notebook)}`, 'Notebook'],
      ['/files', 'Tide table'],
      ['/skills?scope=all', 'Our newsletter'],
      ['/skill/s-slides', 'Skill files'],
      ['/connector/github', 'Status codes'],
      ['/rooms/d1000000-0000-4000-8000-000000000001', 'Ben'],
      ['/friends?tab=community', 'When is the water calm?'],
      ['/community/c1000000-0000-4000-8000-000000000001', 'Comments 30'],
      ['/community/compose', 'New post'],
      ['/gallery', 'Gallery'],
    ] as const) {
      act(() => router.push(path));
      // `faults` never shrinks, so a logged error keeps this failing until the time runs out, and
      // the message then shows that error instead of only the missing words.
      await waitFor(() => {
        expect(faults).toEqual([]);
        screen.getAllByText(words);
      });
      // The path stands in both lists so that a failure names the screen it belongs to.
      expect([path, ...faultsOnScreen()]).toEqual([path]);
    }
    // The buttons are pressed on the screen that the loop above opened last, so `/gallery` has to
    // stay at the end of its list.
    for (const section of Object.keys(FEATURES)) {
      fireEvent.press(screen.getByRole('button', { name: section }));
      // An empty `act` lets pending promises and effects finish before the tree is examined.
      await act(async () => {});
      expect([section, ...faultsOnScreen()]).toEqual([section]);
    }
    act(() => router.push('/files'));
    await screen.findByText('Tide table');
    screen.unmount();

    // Android recreates the window while the scripts keep running, for example after a change of the display
    // size.
    render(<ExpoRoot context={routes} location="/" />);
    // The location is "/" again, yet the files are expected: the second mount has to return to the
    // screen that was open before.
    await screen.findByText('Tide table');
    expect(faultsOnScreen()).toEqual([]);
    screen.unmount();
  },
  TIMEOUT_MS,
);
