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
import { LEAST_APK_BYTES } from './apkAddress';

export type ApkState = {
  phase: 'idle' | 'downloading' | 'ready' | 'failed';
  progress: number;
  /** Android's version code of the build; 0 before the first download. */
  code: number;
};

const FOLDER = `${cacheFolder}app-update/`;
const HOLD = 'apk-download';
const MOST_TRIES = 5;
const TRY_AGAIN_MS = 3000;
const fileOf = (code: number) => `${FOLDER}duriv-${code}.apk`;

const READY = 'duriv.update.apkReady';
const readReady = record({ code: number, size: number });
const storedReady = async () => readReady(parseJson((await keyValueStorage.getItem(READY)) ?? ''));

const apk = createStore<ApkState>({ phase: 'idle', progress: 0, code: 0 });
export const apkState = apk.get;
export const useApkState = () => apk.use();

let running = new AbortController();

/** Cancels the download of any other build. The result is in the state. */
export async function downloadApk(url: string, code: number): Promise<void> {
  const { phase, code: known } = apk.get();
  if (known === code && (phase === 'downloading' || phase === 'ready')) return;
  running.abort();
  const own = new AbortController();
  running = own;
  /** A cancelled download must not change the state any more. */
  const tell = (state: Omit<ApkState, 'code'>) => {
    if (running === own) apk.set({ ...state, code });
  };

  holdUpdate(HOLD, true);
  tell({ phase: 'downloading', progress: 0 });
  try {
    await keyValueStorage.removeItem(READY).catch(() => {});
    await keepBuilds((build) => build === code);
    await fetchWhole(url, code, own.signal, (progress) => tell({ phase: 'downloading', progress }));
    tell({ phase: 'ready', progress: 1 });
  } catch {
    if (running === own) await removeFile(fileOf(code)).catch(() => {});
    tell({ phase: 'failed', progress: 0 });
  }
  if (running === own) holdUpdate(HOLD, false);
}

async function keepBuilds(isWanted: (code: number) => boolean) {
  const names = await listFolder(FOLDER).catch(() => []);
  const others = names.filter((name) => !isWanted(Number(/\d+/.exec(name)?.[0])));
  await Promise.all(others.map((name) => removeFile(FOLDER + name).catch(() => {})));
}

/** Continues an interrupted download, because a poor connection might never manage a whole one. */
async function downloadOn(download: FileDownload): Promise<DownloadAnswer> {
  for (let tries = 1; ; tries += 1) {
    try {
      return await downloadFile({ ...download, resumes: true });
    } catch (error) {
      if (download.signal?.aborted || tries === MOST_TRIES) throw error;
      await pause(TRY_AGAIN_MS);
    }
  }
}

async function fetchWhole(
  url: string,
  code: number,
  signal: AbortSignal,
  onProgress: (share: number) => void,
) {
  let told = 0;
  const answer = await downloadOn({
    url,
    toUri: fileOf(code),
    signal,
    onProgress(written, expected) {
      const progress = expected > 0 ? Math.min(0.99, written / expected) : 0;
      if (progress < told + 0.01) return;
      told = progress;
      onProgress(progress);
    },
  });
  if (answer.status < 200 || answer.status > 299) throw new Error(`HTTP ${answer.status}`);
  const file = await fileInfo(fileOf(code));
  const size = file.exists ? file.size : 0;
  const promised = Number(answer.headers['content-length'] ?? size);
  if (size < LEAST_APK_BYTES || size < promised) throw new Error('incomplete download');
  if (signal.aborted) return;
  await keyValueStorage.setItem(READY, JSON.stringify({ code, size })).catch(() => {});
}

const isIdle = () => apk.get().phase === 'idle';

export async function restoreApk(code: number): Promise<void> {
  if (!installsInApp || !isIdle()) return;
  try {
    const ready = await storedReady();
    if (ready?.code !== code) return;
    const file = await fileInfo(fileOf(code));
    if (file.exists && file.size === ready.size && isIdle()) apk.set({ phase: 'ready', progress: 1, code });
  } catch {
    // The build is downloaded again.
  }
}

export async function clearInstalledApk(installed: number): Promise<void> {
  if (!installsInApp || !installed || !isIdle()) return;
  try {
    const ready = await storedReady();
    if (!isIdle()) return;
    await keepBuilds((build) => build > installed);
    if (ready && ready.code <= installed) await keyValueStorage.removeItem(READY);
  } catch {
    // The next start tries again.
  }
}

export async function installApk(code: number): Promise<'opened' | 'refused' | 'gone'> {
  if (!installsInApp) return 'refused';
  const file = await fileInfo(fileOf(code));
  if (file.exists) return (await openInstaller(fileOf(code))) ? 'opened' : 'refused';
  // Android clears the cache when storage runs low.
  if (apk.get().code === code) apk.set({ phase: 'failed', progress: 0, code });
  return 'gone';
}
