import * as Updates from 'expo-updates';

export type UpdaterState = {
  /** True during the check for a new version that the device makes by itself when the app starts. */
  readonly isStarting: boolean;
  readonly isChecking: boolean;
  readonly isDownloading: boolean;
  readonly isRestarting: boolean;
  readonly isAvailable: boolean;
  readonly isPending: boolean;
  readonly restartCount: number;
  readonly hasChecked: boolean;
  readonly checkError: string | null;
  readonly downloadError: string | null;
  readonly downloadProgress: number;
  readonly newestCreatedAt: number | null;
  readonly downloadedCreatedAt: number | null;
};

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

export const bundleUpdater = {
  isEnabled: Updates.isEnabled,
  /** On phones the scripts restart in the same process, so screens must be closed first. */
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

  check: async (): Promise<boolean> => {
    const { isAvailable, isRollBackToEmbedded } = await Updates.checkForUpdateAsync();
    return isAvailable || isRollBackToEmbedded;
  },

  download: async (): Promise<boolean> => {
    const { isNew, isRollBackToEmbedded } = await Updates.fetchUpdateAsync();
    return isNew || isRollBackToEmbedded;
  },

  /** Resolves when the restart was accepted; the scripts still run for a moment. */
  reload: ({ color, image, fit, fades }: ReloadLook): Promise<void> =>
    Updates.reloadAsync({
      reloadScreenOptions: {
        backgroundColor: color,
        fade: fades,
        spinner: { enabled: false },
        ...(image && { image: { url: image }, imageResizeMode: fit, imageFullScreen: false }),
      },
    }),

  log: (maxAgeMs: number): Promise<readonly UpdaterLogEntry[]> => Updates.readLogEntriesAsync(maxAgeMs),
};
