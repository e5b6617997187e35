import { config } from '@/config';
import { number, type Read, record, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import type { ReloadLook, UpdaterLogEntry, UpdaterState } from './bundleUpdater';

export type { ReloadLook, UpdaterLogEntry, UpdaterState } from './bundleUpdater';

const PATIENCE_MS = 15_000;
/** Session storage key: the id of the build for which this tab was last reloaded. */
const LOADED_FOR = 'duriv.loadedForBuild';
const RESTARTING = 'duriv.restarting';

const readBuild = record({ id: text, createdAt: number });
type Build = Read<typeof readBuild>;

const own = config.webBuild;

const isRestarted = sessionStorage.getItem(RESTARTING) !== null;
sessionStorage.removeItem(RESTARTING);

/** `transferSize` is 0 if the page came from the browser's cache. */
function isPageFresh(): boolean {
  const [visit] = performance.getEntriesByType('navigation');
  return visit instanceof PerformanceNavigationTiming && visit.transferSize > 0;
}

const state = createStore<UpdaterState>({
  isStarting: false,
  isChecking: false,
  isDownloading: false,
  isRestarting: false,
  isAvailable: false,
  isPending: false,
  restartCount: isRestarted ? 1 : 0,
  hasChecked: isPageFresh(),
  checkError: null,
  downloadError: null,
  downloadProgress: 0,
  newestCreatedAt: null,
  downloadedCreatedAt: null,
});
const change = (next: Partial<UpdaterState>) => state.set({ ...state.get(), ...next });

async function ask(address: string): Promise<Response> {
  const answer = await fetch(address, { cache: 'no-store', signal: AbortSignal.timeout(PATIENCE_MS) });
  if (!answer.ok) throw new Error(`Network error: ${answer.status}`);
  return answer;
}

const servedBuild = async (): Promise<Build | undefined> =>
  readBuild(await (await ask('/build.json')).json());

/** If a cache still returns the old page after a reload, the same build must not cause another reload. */
const isNew = (served: Build | undefined): served is Build =>
  served !== undefined &&
  own !== null &&
  served.createdAt > own.createdAt &&
  served.id !== sessionStorage.getItem(LOADED_FOR);

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

let found: Build | null = null;

export const bundleUpdater = {
  isEnabled: own !== null,
  /** A reload closes all screens; the page's address restores them. */
  endsScreens: true,
  running: { id: own?.id ?? null, createdAt: own?.createdAt ?? null },
  state: state.get,
  subscribe: state.subscribe,

  async check(): Promise<boolean> {
    change({ isChecking: true, checkError: null });
    try {
      const served = await servedBuild();
      found = isNew(served) ? served : null;
      change({ isAvailable: found !== null, newestCreatedAt: found?.createdAt ?? null, hasChecked: true });
    } catch (error) {
      change({ checkError: messageOf(error) });
      throw error;
    } finally {
      change({ isChecking: false });
    }
    return found !== null;
  },

  /** Loads the new scripts into the browser's cache. */
  async download(): Promise<boolean> {
    if (!found || state.get().isPending) return false;
    change({ isDownloading: true, downloadProgress: 0, downloadError: null });
    try {
      const page = await (await ask('/')).text();
      const scripts = [...page.matchAll(/<script[^>]* src="([^"]+)"/g)].map(([, address = '']) => address);
      for (const [index, address] of scripts.entries()) {
        const script = await fetch(address);
        if (!script.ok) throw new Error(`Network error: ${script.status}`);
        await script.blob();
        change({ downloadProgress: (index + 1) / scripts.length });
      }
      change({ isPending: true, downloadedCreatedAt: found.createdAt });
    } catch (error) {
      change({ downloadError: messageOf(error) });
      throw error;
    } finally {
      change({ isDownloading: false });
    }
    return true;
  },

  /** Throws while offline, when the page couldn't be loaded again. */
  async reload(_look: ReloadLook): Promise<void> {
    const served = await servedBuild();
    sessionStorage.setItem(LOADED_FOR, served?.id ?? '');
    sessionStorage.setItem(RESTARTING, '1');
    change({ isRestarting: true });
    window.location.reload();
  },

  log: async (_maxAgeMs: number): Promise<readonly UpdaterLogEntry[]> => [],
};
