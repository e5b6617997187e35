import { apiRoot } from '@/api/origins/apiOrigins';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { createStore } from '@/lib/store';
import { together } from '@/lib/together';
import { type NetworkState, network } from '@/platform/network/network';
import { appState } from '@/platform/system/appState';
import {
  isDefinitelyOffline,
  noteReconnect,
  subscribeDefiniteOffline,
  useDefiniteOffline,
} from './reconnects';

/** "restored" stands for a moment between "connecting" or "offline" and "online". */
export type ConnectionStatus = 'online' | 'connecting' | 'offline' | 'restored';

const CHECK_TIMEOUT_MS = 5000;
/** Before the check after the first, second, … failure in a row; the last one repeats. */
const CHECK_DELAYS_MS = [1500, 3000, 5000, 8000, 12_000, 15_000];
const RESTORED_MS = 1800;
const OFFLINE_CONFIRM_MS = 1500;
/** Right after a return to the app or a change of network, failures are to be expected. */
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

/** Nothing that is sent now would arrive: the device has no network, or it has one that leads nowhere. */
export const isCutOff = () => isDefinitelyOffline() || unreachable();

export function useCutOff(): boolean {
  const isOffline = useDefiniteOffline();
  return status.use(isUnreachable) || isOffline;
}

export function subscribeCutOff(listener: () => void): () => void {
  return together(subscribeDefiniteOffline(listener), status.subscribe(listener));
}

/** A failed call is no news now: the status says it already, or it will pass by itself. */
export const networkErrorIsNoise = () => !foreground || justChanged() || status.get() !== 'online';

/** The server has answered. What comes in without a network was on its way before. */
export function noteRequestSuccess() {
  if (disconnected) return;
  cancelCheck();
  failedChecks = 0;
  if (!unreachable()) return;
  enter('restored');
  restoredTimer = setTimeout(() => enter('online'), RESTORED_MS);
  noteReconnect();
}

/** A call ended without an answer: time to ask whether the server can be reached at all. */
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

/** From now on failed calls lead to checks, and the device's own signals count. */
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
    // The network may have gone while nobody was looking.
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

/** Phones report a short disconnection whenever they change networks. */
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
