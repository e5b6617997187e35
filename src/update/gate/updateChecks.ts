import { pause } from '@/lib/pause';
import { appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { changeGate, type FirstCheck, gate, isSwitching } from './gateState';

const STARTUP_WAIT_MS = 60_000;
const POLL_MS = 150;
const RETRY_DELAY_MS = 25_000;
const MAX_RETRIES = 2;

/** Errors that may be gone after some seconds. */
const TRANSIENT_ERROR =
  /response was empty|load all assets|timed out|connection was lost|network|offline|could not connect|socket|unable to resolve host/i;

let runningCalls = 0;

/** The updater reports a call only after a moment, so calls are also counted here. */
export async function otaCall<T>(operation: () => Promise<T>): Promise<T> {
  runningCalls += 1;
  try {
    return await operation();
  } finally {
    runningCalls -= 1;
  }
}

/** Whether the updater is working. ("OTA": updates over the air, without a store.) */
export function otaBusy(): boolean {
  const { isStarting, isChecking, isDownloading } = bundleUpdater.state();
  return runningCalls > 0 || isStarting || isChecking || isDownloading;
}

/** Resolves to false if the condition is still true after `maxMs`. */
export async function waitWhile(isTrue: () => boolean, maxMs: number): Promise<boolean> {
  const deadline = Date.now() + maxMs;
  while (isTrue()) {
    if (Date.now() >= deadline) return false;
    await pause(POLL_MS);
  }
  return true;
}

/** Resolves to null if the deadline passes first. */
export const beforeDeadline = <T>(promise: Promise<T>, deadline: number): Promise<T | null> =>
  Promise.race([promise, pause(Math.max(0, deadline - Date.now())).then(() => null)]);

export const isNewVersionReady = (): boolean => gate.get().hasFetched || bundleUpdater.state().isPending;

const download = async () => {
  const isNew = await otaCall(bundleUpdater.download);
  if (isNew) changeGate({ hasFetched: true });
  return isNew;
};

async function findFirstUpdate(): Promise<FirstCheck> {
  await waitWhile(() => bundleUpdater.state().isStarting, STARTUP_WAIT_MS);
  const { isPending, isAvailable, hasChecked, checkError } = bundleUpdater.state();
  if (isPending) return 'found';
  if (hasChecked && !checkError && !isAvailable) return 'nothing';
  if (isSwitching()) return 'interrupted';
  const hasNewVersion = await otaCall(bundleUpdater.check);
  if (!hasNewVersion) return 'nothing';
  changeGate({ firstCheck: 'fetching' });
  if (!isSwitching()) await download();
  return 'found';
}

let firstCheckRun: Promise<void> | null = null;

/** The result is in the gate's `firstCheck`. */
export function runFirstCheck(): Promise<void> {
  firstCheckRun ??= (bundleUpdater.isEnabled ? findFirstUpdate() : Promise.resolve<FirstCheck>('nothing'))
    .catch((): FirstCheck => 'failed')
    .then((firstCheck) => {
      changeGate({ firstCheck });
      if (firstCheck === 'failed') retryLater();
    });
  return firstCheckRun;
}

const isFirstCheckDone = () => !['looking', 'fetching'].includes(gate.get().firstCheck);

let isChecking = false;

export async function checkForUpdate(): Promise<void> {
  if (!bundleUpdater.isEnabled || isChecking || isSwitching()) return;
  if (!isFirstCheckDone()) return runFirstCheck();
  isChecking = true;
  let isDownloading = false;
  try {
    const hasNewVersion = await otaCall(bundleUpdater.check);
    isDownloading = hasNewVersion && !isSwitching();
    if (isDownloading) await download();
  } catch (error) {
    if (isDownloading) retryLater(error instanceof Error ? error.message : String(error));
  } finally {
    isChecking = false;
  }
}

let retries = 0;
let retryTimer: ReturnType<typeof setTimeout> | undefined;

/** The updater keeps the message of a failed download; `problem` is that of another failure. */
function retryLater(problem = '') {
  const isTransient = TRANSIENT_ERROR.test(`${problem} ${bundleUpdater.state().downloadError ?? ''}`);
  if (!isTransient || retryTimer || retries >= MAX_RETRIES || appState.current() !== 'active') return;
  retries += 1;
  retryTimer = setTimeout(() => {
    retryTimer = undefined;
    if (appState.current() === 'active') void checkForUpdate();
  }, RETRY_DELAY_MS);
}

/** Called when the app goes to the background: updates are checked again when the user returns. */
export function cancelRetry() {
  clearTimeout(retryTimer);
  retryTimer = undefined;
}
