/*
 * Downloads one build at a time into the cache folder, checks its size and opens Android's
 * installer for it. A store shares phase, progress and code with the pages, while key-value
 * storage remembers the complete build for later runs. Restoring and cleaning up act only while
 * the phase is "idle", so they stay out of the way of a download. `currentDownload` decides
 * ownership: a download that has been replaced may no longer change the state, the file or the
 * hold.
 */
import { parseJson } from '@/lib/parseJson';
import { pause } from '@/lib/pause';
import { number, record } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { cacheFolder, fileInfo, listFolder, removeFile } from '@/platform/files/fileSystem';
import { downloadFile } from '@/platform/files/fileTransfer';
import type { DownloadAnswer, FileDownload } from '@/platform/files/formTransfer';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { installsInApp, openInstaller } from '@/platform/system/apkInstaller';
import { holdUpdate } from '../calm/holds';
import { MIN_APK_BYTES } from './apkAddress';

export type ApkState = {
  phase: 'idle' | 'downloading' | 'ready' | 'failed';
  progress: number;
  /** Android's version code of the build; 0 before the first download. */
  code: number;
};

const FOLDER = `${cacheFolder}app-update/`;
const HOLD_KEY = 'apk-download';
const MAX_ATTEMPTS = 5;
const RETRY_DELAY_MS = 3000;
/**
 * `removeBuildsUnless` reads the code back from this name, so the code must stay the first number
 * in it.
 */
const apkUri = (code: number) => `${FOLDER}duriv-${code}.apk`;

/** Code and size of the build that was downloaded completely. */
const READY_KEY = 'duriv.update.apkReady';
const readReadyBuild = record({ code: number, size: number });
const storedReadyBuild = async () =>
  readReadyBuild(parseJson((await keyValueStorage.getItem(READY_KEY)) ?? ''));

const apk = createStore<ApkState>({ phase: 'idle', progress: 0, code: 0 });
export const apkState = apk.get;
export const useApkState = () => apk.use();

let currentDownload = new AbortController();

/** Cancels the download of any other build. The result is in the state. */
export async function downloadApk(url: string, code: number): Promise<void> {
  const { phase, code: currentCode } = apk.get();
  // A failed build passes this check, which is how a retry gets through.
  if (currentCode === code && (phase === 'downloading' || phase === 'ready')) return;
  currentDownload.abort();
  const download = new AbortController();
  // From here on, the comparisons in the older download fail, so its late progress and errors are
  // dropped.
  currentDownload = download;
  /** A cancelled download must not change the state any more. */
  const setState = (state: Omit<ApkState, 'code'>) => {
    if (currentDownload === download) apk.set({ ...state, code });
  };

  holdUpdate(HOLD_KEY, true);
  setState({ phase: 'downloading', progress: 0 });
  try {
    // The record goes before the transfer starts, so that a run that ends halfway leaves no claim
    // of a complete build.
    await keyValueStorage.removeItem(READY_KEY).catch(() => {});
    // Files of the same code are kept for a transfer that resumes.
    await removeBuildsUnless((build) => build === code);
    await downloadAndVerify(url, code, download.signal, (progress) =>
      setState({ phase: 'downloading', progress }),
    );
    setState({ phase: 'ready', progress: 1 });
  } catch {
    // A replaced download must not delete here: after 121, 122 and 121 again, the first one would
    // remove the file of the third.
    if (currentDownload === download) await removeFile(apkUri(code)).catch(() => {});
    setState({ phase: 'failed', progress: 0 });
  }
  // The hold has one key for all downloads, so a replaced one leaves it to its successor.
  if (currentDownload === download) holdUpdate(HOLD_KEY, false);
}

async function removeBuildsUnless(isWanted: (code: number) => boolean) {
  const names = await listFolder(FOLDER).catch(() => []);
  // "duriv-121.apk" gives 121. A name without digits gives NaN, which neither caller's condition
  // accepts, so that file is deleted as well.
  const others = names.filter((name) => !isWanted(Number(/\d+/.exec(name)?.[0])));
  await Promise.all(others.map((name) => removeFile(FOLDER + name).catch(() => {})));
}

/** Continues an interrupted download, because a poor connection might never manage a whole one. */
async function downloadWithRetries(download: FileDownload): Promise<DownloadAnswer> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      return await downloadFile({ ...download, resumes: true });
    } catch (error) {
      // Five failures with four pauses between them make up to 12 seconds of waiting. A cancelled
      // download isn't tried again.
      if (download.signal?.aborted || attempt === MAX_ATTEMPTS) throw error;
      await pause(RETRY_DELAY_MS);
    }
  }
}

async function downloadAndVerify(
  url: string,
  code: number,
  signal: AbortSignal,
  onProgress: (share: number) => void,
) {
  let reportedProgress = 0;
  const answer = await downloadWithRetries({
    url,
    toUri: apkUri(code),
    signal,
    onProgress(written, expected) {
      // Stops at 0.99 because 1 is reserved for a build that has passed the checks. An unknown
      // length counts as 0.
      const progress = expected > 0 ? Math.min(0.99, written / expected) : 0;
      // Limits store updates to steps of at least one percentage point: after 0.25, nothing below
      // 0.26 is reported. Progress also can't run backwards after a retry.
      if (progress < reportedProgress + 0.01) return;
      reportedProgress = progress;
      onProgress(progress);
    },
  });
  if (answer.status < 200 || answer.status > 299) throw new Error(`HTTP ${answer.status}`);
  const file = await fileInfo(apkUri(code));
  const size = file.exists ? file.size : 0;
  // Without the header, the size is compared with itself and only the minimum counts. A resumed
  // answer may announce just the remaining part, so a file larger than the header says is
  // accepted.
  const expectedSize = Number(answer.headers['content-length'] ?? size);
  if (size < MIN_APK_BYTES || size < expectedSize) throw new Error('incomplete download');
  if (signal.aborted) return;
  // If this fails, the build can still be installed in this run, but a later run won't find it.
  await keyValueStorage.setItem(READY_KEY, JSON.stringify({ code, size })).catch(() => {});
}

const isIdle = () => apk.get().phase === 'idle';

/** Finds a build that an earlier run has downloaded. */
export async function restoreApk(code: number): Promise<void> {
  if (!installsInApp || !isIdle()) return;
  try {
    const ready = await storedReadyBuild();
    if (ready?.code !== code) return;
    const file = await fileInfo(apkUri(code));
    // The phase is checked again because a download may have begun during the awaits. The size
    // must match the record exactly.
    if (file.exists && file.size === ready.size && isIdle()) apk.set({ phase: 'ready', progress: 1, code });
  } catch {
    // The build is downloaded again.
  }
}

/** Deletes downloaded builds that aren't newer than the installed one. */
export async function clearInstalledApk(installed: number): Promise<void> {
  if (!installsInApp || !installed || !isIdle()) return;
  try {
    const ready = await storedReadyBuild();
    // A download that began while the record was read owns the folder now.
    if (!isIdle()) return;
    await removeBuildsUnless((build) => build > installed);
    if (ready && ready.code <= installed) await keyValueStorage.removeItem(READY_KEY);
  } catch {
    // The next start tries again.
  }
}

/** Opens Android's installer. "gone": the downloaded file no longer exists. */
export async function installApk(code: number): Promise<'opened' | 'refused' | 'gone'> {
  if (!installsInApp) return 'refused';
  const file = await fileInfo(apkUri(code));
  if (file.exists) return (await openInstaller(apkUri(code))) ? 'opened' : 'refused';
  // Android clears the cache when storage runs low.
  if (apk.get().code === code) apk.set({ phase: 'failed', progress: 0, code });
  return 'gone';
}
