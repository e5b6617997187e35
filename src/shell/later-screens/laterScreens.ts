import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { loadScripts } from '@/platform/system/lazyScripts';
import type * as accountScripts from './accountScripts';
import type * as chatLinkScripts from './chatLinkScripts';
import type * as everyScreen from './everyScreen';
import type * as linkScripts from './linkScripts';

/** In the order in which they come: each leaves out what those before it have brought. */
type LaterScreens = {
  readonly chatLinks?: typeof chatLinkScripts;
  readonly links?: typeof linkScripts;
  /** Chats, the sidebar, and what else comes with an account. */
  readonly account?: typeof accountScripts;
  readonly every?: typeof everyScreen;
  readonly failed: boolean;
};

const TRY_AGAIN_MS = 5000;

const laterScreens = createStore<LaterScreens>({ failed: false });

export const useLaterScreens = laterScreens.use;

/** The screen of a file of the tree, once it is there. */
export function screenIn({ chatLinks, links, account, every }: LaterScreens, file: string) {
  const scripts = [chatLinks, links, account, every].find((some) => some?.screens.keys().includes(file));
  return scripts?.screens(file).default;
}

const change = (changes: Partial<LaterScreens>) =>
  laterScreens.set({ ...laterScreens.get(), failed: false, ...changes });

/** Brings scripts after those that they build upon, once. */
function scriptsAfter<Before, Scripts>(
  bringBefore: () => Promise<Before>,
  fetch: (before: Before) => Promise<Scripts>,
  keep: (scripts: Scripts) => Partial<LaterScreens>,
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

/** Brings what a browser loads only for a signed-in user, or after the way into the app. The store says how it went. */
export const bringAccountScripts = () => bringAccount().catch(noteFailure);

/** Brings all other screens. */
export const bringLaterScreens = () => bringEvery().catch(noteFailure);

async function bringOrLeave(file: string): Promise<void> {
  try {
    for (const bring of [bringChatLinks, bringLinks, bringAccount, bringEvery])
      if (!screenIn(laterScreens.get(), file)) await bring();
  } catch {
    noteFailure();
  }
}

/** Somebody waits for one of them: goes on until it is there, or until called off. */
export function awaitLaterScreen(file: string): () => void {
  let isOver = false;
  void (async () => {
    while (!isOver && !screenIn(laterScreens.get(), file)) {
      await bringOrLeave(file);
      await pause(TRY_AGAIN_MS);
    }
  })();
  return () => {
    isOver = true;
  };
}

/** The failure gives way to the wait for another try. */
export function retryLaterScreen(file: string) {
  change({ failed: false });
  void bringOrLeave(file);
}
