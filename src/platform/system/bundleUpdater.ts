import * as Updates from 'expo-updates';

export type UpdaterState = {
  /** True during the check for a new version that the device makes by itself when the app starts. */
  readonly isStarting: boolean;
  readonly isChecking: boolean;
  readonly isDownloading: boolean;
  readonly isRestarting: boolean;
  /** The server has a newer version. */
  readonly isAvailable: boolean;
  /** A newer version is downloaded and starts with the next restart. */
  readonly isPending: boolean;
  readonly restartCount: number;
  readonly hasChecked: boolean;
  readonly checkError: string | null;
  readonly downloadError: string | null;
  /** From 0 to 1. */
  readonly downloadProgress: number;
  readonly newestCreatedAt: number | null;
  readonly downloadedCreatedAt: number | null;
};

/** What the screen shows during a restart. */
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
  reloadClosesScreens: false,
  running: {
    /** Null for the version that was installed with the app. */
    id: Updates.isEmbeddedLaunch ? null : Updates.updateId,
    createdAt: timeOf(Updates.createdAt),
  },

  state(): UpdaterState {
    const context = Updates.latestContext;
    return {
      isStarting: context.isStartupProcedureRunning,
      isChecking: context.isChecking,
      isDownloading: context.isDownloading,
      isRestarting: context.isRestarting,
      isAvailable: context.isUpdateAvailable,
      isPending: context.isUpdatePending,
      restartCount: context.restartCount,
      hasChecked: Boolean(context.lastCheckForUpdateTime),
      checkError: context.checkError?.message ?? null,
      downloadError: context.downloadError?.message ?? null,
      downloadProgress: context.downloadProgress,
      newestCreatedAt: createdAt(context.latestManifest) ?? createdAt(context.downloadedManifest),
      downloadedCreatedAt: createdAt(context.downloadedManifest),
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
