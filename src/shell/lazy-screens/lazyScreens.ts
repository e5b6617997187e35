import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { loadScripts } from '@/platform/system/lazyScripts';
import type * as accountScripts from './accountScripts';
import type * as chatLinkScripts from './chatLinkScripts';
import type * as everyScreen from './everyScreen';
import type * as linkScripts from './linkScripts';

/** Bundles in the order in which they load. Each contains only modules that the earlier ones lack. */
type LazyScreens = {
  readonly chatLinks?: typeof chatLinkScripts;
  readonly links?: typeof linkScripts;
  readonly account?: typeof accountScripts;
  readonly every?: typeof everyScreen;
  readonly failed: boolean;
};

const TRY_AGAIN_MS = 5000;

const lazyScreens = createStore<LazyScreens>({ failed: false });

export const useLazyScreens = lazyScreens.use;

export function screenIn({ chatLinks, links, account, every }: LazyScreens, file: string) {
  const scripts = [chatLinks, links, account, every].find((some) => some?.screens.keys().includes(file));
  return scripts?.screens(file).default;
}

const change = (changes: Partial<LazyScreens>) =>
  lazyScreens.set({ ...lazyScreens.get(), failed: false, ...changes });

function scriptsAfter<Before, Scripts>(
  bringBefore: () => Promise<Before>,
  fetch: (before: Before) => Promise<Scripts>,
  keep: (scripts: Scripts) => Partial<LazyScreens>,
): () => Promise<Scripts> {
  let coming: Promise<Scripts> | null = null;
  async function bring() {
    try {
      const before = await bringBefore();
      const scripts = await loadScripts(() => fetch(before));
      change(keep(scripts));
      return scripts;
    } catch (error) {
      coming = null;
      throw error;
    }
  }
  return () => {
    coming ??= bring();
    return coming;
  };
}

const bringChatLinks = scriptsAfter(
  async () => {},
  () => import('./chatLinkScripts'),
  (chatLinks) => ({ chatLinks }),
);
const bringLinks = scriptsAfter(
  bringChatLinks,
  (before) => before.fetchNext(),
  (links) => ({ links }),
);
const bringAccount = scriptsAfter(
  bringLinks,
  (before) => before.fetchNext(),
  (account) => ({ account }),
);
const bringEvery = scriptsAfter(
  bringAccount,
  (before) => before.fetchNext(),
  (every) => ({ every }),
);

const noteFailure = () => change({ failed: true });

export const loadAccountScripts = () => bringAccount().catch(noteFailure);

export const loadAllScreens = () => bringEvery().catch(noteFailure);

async function bringOrLeave(file: string): Promise<void> {
  try {
    for (const bring of [bringChatLinks, bringLinks, bringAccount, bringEvery])
      if (!screenIn(lazyScreens.get(), file)) await bring();
  } catch {
    noteFailure();
  }
}

/** Returns a function that stops the retries. */
export function loadScreenWithRetries(file: string): () => void {
  let isOver = false;
  void (async () => {
    while (!isOver && !screenIn(lazyScreens.get(), file)) {
      await bringOrLeave(file);
      await pause(TRY_AGAIN_MS);
    }
  })();
  return () => {
    isOver = true;
  };
}

export function retryScreen(file: string) {
  change({ failed: false });
  void bringOrLeave(file);
}
