import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { bringScripts, leaveGoneBuild } from '@/platform/system/laterScripts';
import type * as accountScripts from './accountScripts';
import type { everyScreen } from './everyScreen';

type LaterScreens = {
  /** Chats, the sidebar, and what else comes with an account. */
  readonly account: typeof accountScripts | null;
  readonly everyScreen: typeof everyScreen | null;
  readonly failed: boolean;
};

const TRY_AGAIN_MS = 5000;

const laterScreens = createStore<LaterScreens>({ account: null, everyScreen: null, failed: false });

export const useLaterScreens = laterScreens.use;

/** The screen of a file of the tree, once it is there. */
export function screenIn({ account, everyScreen }: LaterScreens, file: string) {
  if (account?.accountScreens.keys().includes(file)) return account.accountScreens(file).default;
  return everyScreen?.(file).default;
}

const change = (changes: Partial<LaterScreens>) =>
  laterScreens.set({ ...laterScreens.get(), failed: false, ...changes });

/** One at a time. Never fails: the store says how it went. */
function fetcher(fetch: () => Promise<void>): () => Promise<void> {
  let coming: Promise<void> | null = null;
  return () => {
    coming ??= fetch()
      .catch(() => change({ failed: true }))
      .finally(() => {
        coming = null;
      });
    return coming;
  };
}

/** Brings what a browser loads only for a signed-in user, or after the way into the app. */
export const bringAccountScripts = fetcher(async () => {
  if (laterScreens.get().account) return;
  change({ account: await bringScripts(() => import('./accountScripts')) });
});

/** Brings all other screens. */
export const bringLaterScreens = fetcher(async () => {
  await bringAccountScripts();
  const { account } = laterScreens.get();
  if (!account) throw new Error('The screens before them are missing');
  const { everyScreen } = await bringScripts(account.fetchEveryScreen);
  change({ everyScreen });
});

async function bringOrLeave(file: string): Promise<void> {
  await bringAccountScripts();
  if (!screenIn(laterScreens.get(), file)) await bringLaterScreens();
  if (laterScreens.get().failed) await leaveGoneBuild();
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
