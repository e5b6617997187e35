import { apiRoot } from '@/api/origins/apiOrigins';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createStore } from '@/lib/store';
import { type NetworkState, network } from '@/platform/network/network';
import { appState } from '@/platform/system/appState';
import {
  isDefinitelyOffline,
  noteReconnect,
  subscribeDefiniteOffline,
  useDefiniteOffline,
} from './reconnects';

/** "restored" is shown for a moment after "connecting" or "offline", before "online". */
export type ConnectionStatus = 'online' | 'connecting' | 'offline' | 'restored';

const CHECK_TIMEOUT_MS = 5000;
/** How long the next check waits after the first failed one, the second one and so on. */
const CHECK_DELAYS_MS = [1500, 3000, 5000, 8000, 12_000, 15_000];
const FAILURE_CHECK_DELAY_MS = 1000;
const SETTLING_CHECK_DELAY_MS = 2500;
const RETURN_CHECK_DELAY_MS = 800;
const RESTORED_MS = 1800;
const OFFLINE_CONFIRM_MS = 1500;
/** For this long after a return to the app or a change of network, some requests fail although all is well. */
const SETTLING_MS = 10_000;

const status = createStore<ConnectionStatus>('online');

let watching = false;
let inForeground = appState.current() !== 'background';
let foregroundAt = Date.now();
let networkChangedAt = 0;
let networkSignature = '';
let deviceIsOffline = false;

let failedChecks = 0;
let checking = false;
let checkTimer: ReturnType<typeof setTimeout> | undefined;
let restoredTimer: ReturnType<typeof setTimeout> | undefined;
let offlineTimer: ReturnType<typeof setTimeout> | undefined;

export const connectionStatus = status.get;
export const useConnectionStatus = () => status.use();

const isUnreachable = (now: ConnectionStatus) => now === 'connecting' || now === 'offline';
const unreachable = () => isUnreachable(status.get());
const isSettling = () => Date.now() - Math.max(foregroundAt, networkChangedAt) < SETTLING_MS;

/** The device has no network, or the server doesn't answer. */
export const isCutOff = () => isDefinitelyOffline() || unreachable();

export function useCutOff(): boolean {
  const isOffline = useDefiniteOffline();
  return status.use(isUnreachable) || isOffline;
}

export function subscribeCutOff(listener: () => void): () => void {
  return combineUnsubscribes(subscribeDefiniteOffline(listener), status.subscribe(listener));
}

/** Whether a failed request needs no message of its own, because the cause is shown already or passes quickly. */
export const networkErrorIsNoise = () => !inForeground || isSettling() || status.get() !== 'online';

/** Call this when the server has answered. That counts more than what the device says of its network. */
export function noteRequestSuccess() {
  cancelCheck();
  failedChecks = 0;
  if (!unreachable()) return;
  setStatus('restored');
  restoredTimer = setTimeout(() => setStatus('online'), RESTORED_MS);
  noteReconnect();
}

export function noteRequestFailure() {
  if (!watching || !inForeground || status.get() === 'offline') return;
  checkAfter(isSettling() ? SETTLING_CHECK_DELAY_MS : FAILURE_CHECK_DELAY_MS);
}

function setStatus(next: ConnectionStatus) {
  if (next !== 'restored') clearTimeout(restoredTimer);
  status.set(next);
}

function cancelCheck() {
  clearTimeout(checkTimer);
  checkTimer = undefined;
}

function checkAfter(delayMs: number) {
  if (checking || checkTimer !== undefined) return;
  checkTimer = setTimeout(() => {
    checkTimer = undefined;
    void checkServer();
  }, delayMs);
}

async function checkServer() {
  if (!inForeground || checking) return;
  checking = true;
  const serverAnswered = await backendAnswers();
  checking = false;
  if (serverAnswered) return noteRequestSuccess();

  failedChecks += 1;
  if (deviceIsOffline || !inForeground) return;
  if (failedChecks >= 2) setStatus('connecting');
  checkAfter(CHECK_DELAYS_MS[failedChecks - 1] ?? Math.max(...CHECK_DELAYS_MS));
}

async function backendAnswers(): Promise<boolean> {
  const scope = createAbortScope(null, CHECK_TIMEOUT_MS);
  try {
    const answer = await untilAborted(
      fetch(`${apiRoot()}/status`, {
        cache: 'no-store',
        headers: { 'Cache-Control': 'no-cache' },
        signal: scope.signal,
      }),
      scope.signal,
    );
    return answer.ok;
  } catch {
    return false;
  } finally {
    scope.cleanup();
  }
}

export function watchConnection() {
  if (watching) return;
  watching = true;
  appState.subscribe((phase) => noteForeground(phase === 'active'));
  network.subscribe(noteNetwork);
}

function noteForeground(active: boolean) {
  if (!active) cancelCheck();
  else if (!inForeground) {
    foregroundAt = Date.now();
    if (status.get() === 'connecting' || failedChecks > 0) {
      failedChecks = 0;
      checkAfter(RETURN_CHECK_DELAY_MS);
    }
    if (deviceIsOffline) confirmOffline();
  }
  inForeground = active;
}

function noteNetwork({ type, connected }: NetworkState) {
  const signature = `${type}:${connected}`;
  if (networkSignature && networkSignature !== signature) networkChangedAt = Date.now();
  networkSignature = signature;

  deviceIsOffline = connected === false;
  if (deviceIsOffline) return confirmOffline();
  clearTimeout(offlineTimer);
  offlineTimer = undefined;
  if (unreachable()) {
    setStatus('connecting');
    failedChecks = 0;
    cancelCheck();
    checkAfter(0);
  }
}

/** Phones are briefly disconnected when they change networks, so "offline" is confirmed after a delay. */
function confirmOffline() {
  if (status.get() === 'offline' || offlineTimer !== undefined) return;
  offlineTimer = setTimeout(async () => {
    offlineTimer = undefined;
    const now = await network.current().catch(() => null);
    if (now?.connected !== false || !inForeground) return;
    cancelCheck();
    setStatus('offline');
  }, OFFLINE_CONFIRM_MS);
}
