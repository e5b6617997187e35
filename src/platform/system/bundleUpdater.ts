import * as Updates from 'expo-updates';

export type UpdaterState = {
  /** The device looks for a new version by itself while the app starts. */
  readonly isStarting: boolean;
  readonly isChecking: boolean;
  readonly isDownloading: boolean;
  readonly isRestarting: boolean;
  readonly isAvailable: boolean;
  /** It has been fetched, and runs from the next start on. */
  readonly isPending: boolean;
  /** How often this process has started the scripts anew. */
  readonly restartCount: number;
  readonly hasChecked: boolean;
  readonly checkError: string | null;
  readonly downloadError: string | null;
  /** From 0 to 1. */
  readonly downloadProgress: number;
  /** When the newest version that is known was made. */
  readonly newestCreatedAt: number | null;
  readonly downloadedCreatedAt: number | null;
};

/** What the device shows from the end of these scripts until the first screen of the next ones. */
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

/** Fetches new versions of the app's scripts and starts them. */
export const bundleUpdater = {
  isEnabled: Updates.isEnabled,
  /** Screens have to be gone when the scripts start anew in the same process. */
  endsScreens: false,
  running: {
    /** Null for the scripts that came with the installed app. */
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

  /** Answers whether there is a new version. */
  check: async (): Promise<boolean> => {
    const { isAvailable, isRollBackToEmbedded } = await Updates.checkForUpdateAsync();
    return isAvailable || isRollBackToEmbedded;
  },

  /** Answers whether it brought a version that the device didn't have. */
  download: async (): Promise<boolean> => {
    const { isNew, isRollBackToEmbedded } = await Updates.fetchUpdateAsync();
    return isNew || isRollBackToEmbedded;
  },

  /** Ends with the device's consent. The scripts go on for a moment. */
  reload: ({ color, image, fit, fades }: ReloadLook): Promise<void> =>
    Updates.reloadAsync({
      reloadScreenOptions: {
        backgroundColor: color,
        fade: fades,
        spinner: { enabled: false },
        // Without measures: the device knows them.
        ...(image && { image: { url: image }, imageResizeMode: fit, imageFullScreen: false }),
      },
    }),

  log: (maxAgeMs: number): Promise<readonly UpdaterLogEntry[]> => Updates.readLogEntriesAsync(maxAgeMs),
};
