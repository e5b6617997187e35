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
const CHECK_DELAYS_MS = [1500, 3000, 5000, 8000, 12_000, 15_000];
const RESTORED_MS = 1800;
const OFFLINE_CONFIRM_MS = 1500;
/** For this long after a return to the app or a change of network, failed requests are normal. */
const QUIET_MS = 10_000;

const status = createStore<ConnectionStatus>('online');

let watching = false;
let foreground = appState.current() !== 'background';
let foregroundAt = Date.now();
let networkChangedAt = 0;
let networkSignature = '';
let disconnected = false;

let failedChecks = 0;
let checking = false;
let checkTimer: ReturnType<typeof setTimeout> | undefined;
let restoredTimer: ReturnType<typeof setTimeout> | undefined;
let offlineTimer: ReturnType<typeof setTimeout> | undefined;

export const connectionStatus = status.get;
export const useConnectionStatus = () => status.use();

const isUnreachable = (now: ConnectionStatus) => now === 'connecting' || now === 'offline';
const unreachable = () => isUnreachable(status.get());
const justChanged = () => Date.now() - Math.max(foregroundAt, networkChangedAt) < QUIET_MS;

export const isCutOff = () => isDefinitelyOffline() || unreachable();

export function useCutOff(): boolean {
  const isOffline = useDefiniteOffline();
  return status.use(isUnreachable) || isOffline;
}

export function subscribeCutOff(listener: () => void): () => void {
  return combineUnsubscribes(subscribeDefiniteOffline(listener), status.subscribe(listener));
}

export const networkErrorIsNoise = () => !foreground || justChanged() || status.get() !== 'online';

/** Call this when the server has answered. That counts more than what the device says of its network. */
export function noteRequestSuccess() {
  cancelCheck();
  failedChecks = 0;
  if (!unreachable()) return;
  enter('restored');
  restoredTimer = setTimeout(() => enter('online'), RESTORED_MS);
  noteReconnect();
}

export function noteRequestFailure() {
  if (watching && foreground && status.get() !== 'offline') checkAfter(justChanged() ? 2500 : 1000);
}

function enter(next: ConnectionStatus) {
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
    void check();
  }, delayMs);
}

async function check() {
  if (!foreground || checking) return;
  checking = true;
  const answered = await backendAnswers();
  checking = false;
  if (answered) return noteRequestSuccess();

  failedChecks += 1;
  if (disconnected || !foreground) return;
  if (failedChecks >= 2) enter('connecting');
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
  else if (!foreground) {
    foregroundAt = Date.now();
    if (status.get() === 'connecting' || failedChecks > 0) {
      failedChecks = 0;
      checkAfter(800);
    }
    if (disconnected) confirmOffline();
  }
  foreground = active;
}

function noteNetwork({ type, connected }: NetworkState) {
  const signature = `${type}:${connected}`;
  if (networkSignature && networkSignature !== signature) networkChangedAt = Date.now();
  networkSignature = signature;

  disconnected = connected === false;
  if (disconnected) return confirmOffline();
  clearTimeout(offlineTimer);
  offlineTimer = undefined;
  if (unreachable()) {
    enter('connecting');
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
    if (now?.connected !== false || !foreground) return;
    cancelCheck();
    enter('offline');
  }, OFFLINE_CONFIRM_MS);
}
