/*
 * Loads the app's screens in four bundles, one after another, and keeps them in a store that
 * components read. Each step waits for the one before and gets its import function from it, so the
 * order can't be changed in one place alone. Screens request a file by its path, and loading goes
 * only as far as the bundle that contains it.
 */
import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { loadScripts } from '@/platform/system/lazyScripts';
import type * as accountScripts from './accountScripts';
import type * as chatLinkScripts from './chatLinkScripts';
import type * as everyScreen from './everyScreen';
import type * as linkScripts from './linkScripts';

/** Bundles in the order in which they load. Each leaves out the modules of those before. */
type LaterScreens = {
  readonly chatLinks?: typeof chatLinkScripts;
  readonly links?: typeof linkScripts;
  /** Chats, the sidebar, and other parts for signed-in users. */
  readonly account?: typeof accountScripts;
  readonly every?: typeof everyScreen;
  readonly failed: boolean;
};

const TRY_AGAIN_MS = 5000;

const laterScreens = createStore<LaterScreens>({ failed: false });

export const useLaterScreens = laterScreens.use;

/**
 * The last bundle lists all screen files, so the search runs in loading order and takes the first
 * match. Undefined while no loaded bundle has the file.
 */
export function screenIn({ chatLinks, links, account, every }: LaterScreens, file: string) {
  const scripts = [chatLinks, links, account, every].find((some) => some?.screens.keys().includes(file));
  return scripts?.screens(file).default;
}

/**
 * Clears `failed` unless the change sets it, so a bundle that arrives also removes an earlier
 * failure message.
 */
const change = (changes: Partial<LaterScreens>) =>
  laterScreens.set({ ...laterScreens.get(), failed: false, ...changes });

/** Loads a bundle once, after those that it builds upon. */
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
      // A kept rejected promise would fail every later call at once. Earlier bundles that did load
      // keep their promises, so a new attempt resumes at the failed step.
      coming = null;
      throw error;
    }
  }
  return () => {
    // Callers that come while a bundle is loading share its promise.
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

/** Loads what only signed-in users need. A failure is noted in the store. */
export const bringAccountScripts = () => bringAccount().catch(noteFailure);

export const bringLaterScreens = () => bringEvery().catch(noteFailure);

async function bringOrLeave(file: string): Promise<void> {
  try {
    // Looks again before each step: for './app-run.tsx', the first two bundles load and the other
    // two are skipped.
    for (const bring of [bringChatLinks, bringLinks, bringAccount, bringEvery])
      if (!screenIn(laterScreens.get(), file)) await bring();
  } catch {
    noteFailure();
  }
}

/** Loads a screen, with retries until the returned function is called. */
export function awaitLaterScreen(file: string): () => void {
  // Ends the loop before its next round; a load that is already running still finishes and reaches
  // the store.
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

export function retryLaterScreen(file: string) {
  // Brings the spinner back in place of the message while the new attempt runs.
  change({ failed: false });
  void bringOrLeave(file);
}
