import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { loadScripts } from '@/platform/system/lazyScripts';
import type * as accountScripts from './accountScripts';
import type * as chatLinkScripts from './chatLinkScripts';
import type * as everyScreen from './everyScreen';
import type * as linkScripts from './linkScripts';

/**
 * For browsers, screens are split into bundles, listed here in the order in which they load. Each contains
 * only modules that the earlier ones lack.
 */
type LazyScreens = {
  readonly chatLinks?: typeof chatLinkScripts;
  readonly links?: typeof linkScripts;
  readonly account?: typeof accountScripts;
  readonly every?: typeof everyScreen;
  readonly failed: boolean;
};

const RETRY_MS = 5000;

const lazyScreens = createStore<LazyScreens>({ failed: false });

export const useLazyScreens = lazyScreens.use;

export function screenIn({ chatLinks, links, account, every }: LazyScreens, file: string) {
  const scripts = [chatLinks, links, account, every].find((bundle) => bundle?.screens.keys().includes(file));
  return scripts?.screens(file).default;
}

const update = (changes: Partial<LazyScreens>) =>
  lazyScreens.set({ ...lazyScreens.get(), failed: false, ...changes });

/** The returned function loads a bundle after the previous one, and only once. */
function createBundleLoader<Previous, Scripts>(
  loadPrevious: () => Promise<Previous>,
  fetch: (previous: Previous) => Promise<Scripts>,
  toState: (scripts: Scripts) => Partial<LazyScreens>,
): () => Promise<Scripts> {
  let loading: Promise<Scripts> | null = null;
  async function load() {
    try {
      const previous = await loadPrevious();
      const scripts = await loadScripts(() => fetch(previous));
      update(toState(scripts));
      return scripts;
    } catch (error) {
      loading = null;
      throw error;
    }
  }
  return () => {
    loading ??= load();
    return loading;
  };
}

const loadChatLinks = createBundleLoader(
  async () => {},
  () => import('./chatLinkScripts'),
  (chatLinks) => ({ chatLinks }),
);
const loadLinks = createBundleLoader(
  loadChatLinks,
  (before) => before.fetchNext(),
  (links) => ({ links }),
);
const loadAccount = createBundleLoader(
  loadLinks,
  (before) => before.fetchNext(),
  (account) => ({ account }),
);
const loadEvery = createBundleLoader(
  loadAccount,
  (before) => before.fetchNext(),
  (every) => ({ every }),
);

const noteFailure = () => update({ failed: true });

export const loadAccountScripts = () => loadAccount().catch(noteFailure);

export const loadAllScreens = () => loadEvery().catch(noteFailure);

/** Loads bundles until one contains the screen. */
async function loadScreen(file: string): Promise<void> {
  try {
    for (const loadBundle of [loadChatLinks, loadLinks, loadAccount, loadEvery])
      if (!screenIn(lazyScreens.get(), file)) await loadBundle();
  } catch {
    noteFailure();
  }
}

/** Returns a function that stops the retries. */
export function loadScreenWithRetries(file: string): () => void {
  let isStopped = false;
  void (async () => {
    while (!isStopped && !screenIn(lazyScreens.get(), file)) {
      await loadScreen(file);
      await pause(RETRY_MS);
    }
  })();
  return () => {
    isStopped = true;
  };
}

export function retryScreen(file: string) {
  update({ failed: false });
  void loadScreen(file);
}
