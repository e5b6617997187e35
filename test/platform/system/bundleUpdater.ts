/*
 * Plays the bundle updater: calls are counted in `updater` and answered by its replaceable hooks,
 * while the visible state lives in a store. The two are separate, so a check or download changes
 * the state only if a hook or the test calls `setUpdater`.
 */
import { createStore } from '@/lib/store';
import type * as Device from '@/platform/system/bundleUpdater';

export type { ReloadLook, UpdaterLogEntry, UpdaterState } from '@/platform/system/bundleUpdater';

const AT_REST: Device.UpdaterState = {
  isStarting: false,
  isChecking: false,
  isDownloading: false,
  isRestarting: false,
  isAvailable: false,
  isPending: false,
  restartCount: 0,
  hasChecked: true,
  checkError: null,
  downloadError: null,
  downloadProgress: 0,
  newestCreatedAt: null,
  downloadedCreatedAt: null,
};

const state = createStore(AT_REST);

export const updater = {
  checks: 0,
  downloads: 0,
  reloads: 0,
  onCheck: async () => false,
  onDownload: async () => true,
  // Never settles, so code after an awaited reload doesn't run unless a test replaces this hook.
  onReload: (): Promise<void> => new Promise(() => {}),
};

export function setUpdater(next: Partial<Device.UpdaterState>) {
  state.set({ ...state.get(), ...next });
}

export function resetUpdater(next: Partial<Device.UpdaterState> = {}) {
  // Assigned in place, since tests and `bundleUpdater` share this object. The hooks are listed
  // again to undo replacements.
  Object.assign(updater, {
    checks: 0,
    downloads: 0,
    reloads: 0,
    onCheck: async () => false,
    onDownload: async () => true,
    onReload: () => new Promise(() => {}),
  });
  // Starts from rest, unlike `setUpdater`, which keeps earlier changes.
  state.set({ ...AT_REST, ...next });
}

export const bundleUpdater: typeof Device.bundleUpdater = {
  isEnabled: true,
  reloadClosesScreens: false,
  running: { id: null, createdAt: 1 },
  state: state.get,
  subscribe: state.subscribe,
  check() {
    updater.checks += 1;
    return updater.onCheck();
  },
  download() {
    updater.downloads += 1;
    return updater.onDownload();
  },
  reload() {
    updater.reloads += 1;
    return updater.onReload();
  },
  log: async () => [],
};
