import * as Updates from 'expo-updates';

export type UpdaterState = {
  /** Whether the device is still checking for a new version on its own, as it does at the start. */
  readonly isStarting: boolean;
  readonly isChecking: boolean;
  readonly isDownloading: boolean;
  readonly isRestarting: boolean;
  readonly isAvailable: boolean;
  /** A new version has been downloaded and will run after the next start. */
  readonly isPending: boolean;
  /** How often the scripts were restarted in this process. */
  readonly restartCount: number;
  readonly hasChecked: boolean;
  readonly checkError: string | null;
  readonly downloadError: string | null;
  /** From 0 to 1. */
  readonly downloadProgress: number;
  /** When the newest known version was built, in milliseconds. */
  readonly newestCreatedAt: number | null;
  readonly downloadedCreatedAt: number | null;
};

/** What is shown while the scripts restart. */
export type ReloadLook = {
  readonly color: string;
  readonly image: string | null;
  readonly fit: 'cover' | 'contain';
  readonly fades: boolean;
};

export type UpdaterLogEntry = {
  readonly level: string;
  readonly message: string;
  readonly timestamp: number;
};

const timeOf = (date: string | Date | null | undefined) => {
  const time = date ? new Date(date).getTime() : Number.NaN;
  return Number.isNaN(time) ? null : time;
};
const createdAt = (manifest: Updates.Manifest | undefined) =>
  manifest && 'createdAt' in manifest ? timeOf(manifest.createdAt) : null;

/** Downloads new versions of the app's scripts and starts them. */
export const bundleUpdater = {
  isEnabled: Updates.isEnabled,
  /** False on phones: the scripts restart in the same process, so screens must be closed before. */
  endsScreens: false,
  running: {
    /** Null for the version that was installed with the app. */
    id: Updates.isEmbeddedLaunch ? null : Updates.updateId,
    createdAt: timeOf(Updates.createdAt),
  },

  state(): UpdaterState {
    const now = Updates.latestContext;
    return {
      isStarting: now.isStartupProcedureRunning,
      isChecking: now.isChecking,
      isDownloading: now.isDownloading,
      isRestarting: now.isRestarting,
      isAvailable: now.isUpdateAvailable,
      isPending: now.isUpdatePending,
      restartCount: now.restartCount,
      hasChecked: Boolean(now.lastCheckForUpdateTime),
      checkError: now.checkError?.message ?? null,
      downloadError: now.downloadError?.message ?? null,
      downloadProgress: now.downloadProgress,
      newestCreatedAt: createdAt(now.latestManifest) ?? createdAt(now.downloadedManifest),
      downloadedCreatedAt: createdAt(now.downloadedManifest),
    };
  },

  subscribe(listener: () => void): () => void {
    const subscription = Updates.addUpdatesStateChangeListener(listener);
    return () => subscription.remove();
  },

  /** Resolves to whether there is a new version. */
  check: async (): Promise<boolean> => {
    const { isAvailable, isRollBackToEmbedded } = await Updates.checkForUpdateAsync();
    return isAvailable || isRollBackToEmbedded;
  },

  /** Resolves to whether a new version was downloaded. */
  download: async (): Promise<boolean> => {
    const { isNew, isRollBackToEmbedded } = await Updates.fetchUpdateAsync();
    return isNew || isRollBackToEmbedded;
  },

  /** Resolves when the restart was accepted; the scripts continue for a moment. */
  reload: ({ color, image, fit, fades }: ReloadLook): Promise<void> =>
    Updates.reloadAsync({
      reloadScreenOptions: {
        backgroundColor: color,
        fade: fades,
        spinner: { enabled: false },
        // The device finds out the image's size itself.
        ...(image && { image: { url: image }, imageResizeMode: fit, imageFullScreen: false }),
      },
    }),

  log: (maxAgeMs: number): Promise<readonly UpdaterLogEntry[]> => Updates.readLogEntriesAsync(maxAgeMs),
};
