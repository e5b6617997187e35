/*
 * Brings an open page to a newer build, with the same methods that phones have for expo-updates.
 * check compares the server's /build.json with the running build, download then fetches the
 * scripts of the new page, and reload loads the page again. All three report through one store,
 * which state and subscribe give to the outside. Memory is lost in a reload, so two session
 * storage entries tell the next page that it was restarted and for which build.
 */
import { config } from '@/config';
import { number, type Read, record, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import type { ReloadLook, UpdaterLogEntry, UpdaterState } from './bundleUpdater';

export type { ReloadLook, UpdaterLogEntry, UpdaterState } from './bundleUpdater';

const REQUEST_TIMEOUT_MS = 15_000;
/** Session storage key: the id of the build for which this tab was last reloaded. */
const RELOADED_FOR_KEY = 'duriv.loadedForBuild';
const RESTARTING_KEY = 'duriv.restarting';

const readBuild = record({ id: text, createdAt: number });
type Build = Read<typeof readBuild>;

const runningBuild = config.webBuild;

/**
 * Read once and removed at once, so that a later reload by the user doesn't count as a restart.
 */
const isRestarted = sessionStorage.getItem(RESTARTING_KEY) !== null;
sessionStorage.removeItem(RESTARTING_KEY);

/** `transferSize` is 0 if the page came from the browser's cache. */
function isPageFresh(): boolean {
  const [visit] = performance.getEntriesByType('navigation');
  // Without a navigation entry the page counts as not fresh, and hasChecked starts as false.
  return visit instanceof PerformanceNavigationTiming && visit.transferSize > 0;
}

/**
 * A page that just came over the network counts as checked. restartCount is only ever 0 or 1 here,
 * as each page knows just about the reload before it.
 */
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
const update = (next: Partial<UpdaterState>) => state.set({ ...state.get(), ...next });

async function request(address: string): Promise<Response> {
  // Without 'no-store', the browser could answer from its cache and hide a new build.
  const answer = await fetch(address, { cache: 'no-store', signal: AbortSignal.timeout(REQUEST_TIMEOUT_MS) });
  if (!answer.ok) throw new Error(`Network error: ${answer.status}`);
  return answer;
}

const servedBuild = async (): Promise<Build | undefined> =>
  readBuild(await (await request('/build.json')).json());

/** If a cache still returns the old page after a reload, the same build must not cause another reload. */
const isNew = (served: Build | undefined): served is Build =>
  served !== undefined &&
  runningBuild !== null &&
  served.createdAt > runningBuild.createdAt &&
  served.id !== sessionStorage.getItem(RELOADED_FOR_KEY);

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

/**
 * Found by check and used by download. A check that fails leaves the earlier find in place.
 */
let newBuild: Build | null = null;

export const bundleUpdater = {
  isEnabled: runningBuild !== null,
  /** A reload closes all screens; the page's address restores them. */
  reloadClosesScreens: true,
  running: { id: runningBuild?.id ?? null, createdAt: runningBuild?.createdAt ?? null },
  state: state.get,
  subscribe: state.subscribe,

  async check(): Promise<boolean> {
    update({ isChecking: true, checkError: null });
    try {
      const served = await servedBuild();
      newBuild = isNew(served) ? served : null;
      update({
        isAvailable: newBuild !== null,
        newestCreatedAt: newBuild?.createdAt ?? null,
        hasChecked: true,
      });
    } catch (error) {
      update({ checkError: messageOf(error) });
      // The error is both kept in the state for display and passed on to the caller.
      throw error;
    } finally {
      update({ isChecking: false });
    }
    return newBuild !== null;
  },

  /** Loads the new scripts into the browser's cache. */
  async download(): Promise<boolean> {
    // There is nothing to load before check has found a build, or once its scripts are already
    // here.
    if (!newBuild || state.get().isPending) return false;
    update({ isDownloading: true, downloadProgress: 0, downloadError: null });
    try {
      const page = await (await request('/')).text();
      // Takes the address of each script tag that has one: `<script defer src="/a.js">` gives
      // "/a.js". Scripts written into the page itself don't match.
      const scripts = [...page.matchAll(/<script[^>]* src="([^"]+)"/g)].map(([, address = '']) => address);
      for (const [index, address] of scripts.entries()) {
        // Fetched without 'no-store', unlike the page, since the browser's cache is where the
        // scripts should end up.
        const script = await fetch(address);
        if (!script.ok) throw new Error(`Network error: ${script.status}`);
        // Reads the script to its end, so progress counts complete scripts: with four of them it
        // goes 0.25, 0.5, 0.75, 1.
        await script.blob();
        update({ downloadProgress: (index + 1) / scripts.length });
      }
      // Reached only when every script has loaded; one failure leaves isPending false, and
      // download can be called again.
      update({ isPending: true, downloadedCreatedAt: newBuild.createdAt });
    } catch (error) {
      update({ downloadError: messageOf(error) });
      throw error;
    } finally {
      update({ isDownloading: false });
    }
    return true;
  },

  /** Throws while offline, when the page couldn't be loaded again. */
  async reload(_look: ReloadLook): Promise<void> {
    // This comes before any change: if the request fails, the page stays open and nothing is
    // marked as restarting.
    const served = await servedBuild();
    // If the next page is still the old one, isNew finds this id and doesn't offer the same build
    // again.
    sessionStorage.setItem(RELOADED_FOR_KEY, served?.id ?? '');
    sessionStorage.setItem(RESTARTING_KEY, '1');
    update({ isRestarting: true });
    window.location.reload();
  },

  log: async (_maxAgeMs: number): Promise<readonly UpdaterLogEntry[]> => [],
};
