import { type NetworkState, network } from '@/platform/network/network';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { appState } from '@/platform/system/appState';
import {
  apiBaseUrl,
  CN_APP_ORIGIN as EDGE,
  PRIMARY_ORIGIN as PRIMARY,
  SEVERAL_ORIGINS,
  setApiBaseUrl,
  setMediaFailureHandler,
  setNetworkFailureHandler,
  setNetworkSuccessHandler,
} from './apiOrigins';
import { mainlandApiAllowed, onMainland, restoreNetworkHints } from './networkHints';
import {
  backsOffEntry,
  chooseRoute,
  EDGE_FAILURE_LIMIT,
  FORCED_GAP_MS,
  holdsBack,
  homeAnswered,
  MEDIA_FAILURE_GAP_MS,
  median,
  movesAtOnce,
  ownRoute,
  REPROBE_MS,
  reprobeDelay,
} from './originRules';
import type { NetworkRegion } from './originSamples';
import { type ProbeFindings, rememberFindings, takeSamples } from './probeFindings';

// The service has two origins: the primary one and an "edge" in mainland China. Which one is faster depends
// on the user's network, so both are measured regularly and whenever requests fail.

const ORIGIN_KEY = 'qel.apiOrigin.v1';

let running: Promise<void> | null = null;
let probedAt = 0;
let switchedAt = 0;
let backoffUntil = 0;
let edgeFailures = 0;
let awayProbes = 0;
let mediaFailedAt = 0;
let networkSignature = '';
let watching = false;
let reprobeTimer: ReturnType<typeof setTimeout> | undefined;

const usableEdge = () => (mainlandApiAllowed() && Date.now() >= backoffUntil ? EDGE : null);
const homeRoute = () => ownRoute(onMainland(), mainlandApiAllowed(), PRIMARY, EDGE);
const away = () => apiBaseUrl() !== homeRoute();

/** Await this before the first request with a token. */
export async function restoreApiOrigin(): Promise<void> {
  if (!SEVERAL_ORIGINS) return;
  try {
    const [origin] = await Promise.all([keyValueStorage.getItem(ORIGIN_KEY), restoreNetworkHints()]);
    if (origin && (origin !== EDGE || mainlandApiAllowed())) setApiBaseUrl(origin);
  } catch {
    // If nothing can be read, the first probe chooses the origin.
  }
  void probeApiOrigin(true);
  if (watching) return;
  watching = true;
  setNetworkFailureHandler(noteFailure);
  setNetworkSuccessHandler(() => {
    edgeFailures = 0;
  });
  setMediaFailureHandler(noteMediaFailure);
  appState.subscribe((phase) => {
    if (phase === 'active') void probeApiOrigin(away());
  });
  network.subscribe(noteNetwork);
}

/**
 * Measures both origins and moves to the better one, at most every 10 minutes, or every 15 seconds if
 * `urgent`.
 */
export function probeApiOrigin(urgent = false): Promise<void> {
  if (running) return running;
  if (!SEVERAL_ORIGINS || Date.now() - probedAt < (urgent ? FORCED_GAP_MS : REPROBE_MS))
    return Promise.resolve();
  running = probe(urgent)
    .catch(() => {})
    .then(() => {
      running = null;
      if (watching) planNextProbe();
    });
  return running;
}

function planNextProbe() {
  awayProbes = away() ? awayProbes + 1 : 0;
  const delay = reprobeDelay(away(), awayProbes - 1, backoffUntil - Date.now(), onMainland());
  clearTimeout(reprobeTimer);
  reprobeTimer = setTimeout(() => {
    if (appState.current() === 'active') void probeApiOrigin(away());
  }, delay);
}

/** The new origin applies at once; the promise resolves when it is stored. */
async function switchOrigin(origin: string): Promise<void> {
  if (origin === apiBaseUrl()) return;
  setApiBaseUrl(origin);
  switchedAt = Date.now();
  edgeFailures = 0;
  await keyValueStorage.setItem(ORIGIN_KEY, origin).catch(() => {});
}

/** A new origin is normally kept for a while. After this, the next probe may leave it at once. */
const endHold = () => {
  switchedAt = 0;
};

function noteFailure() {
  if (apiBaseUrl() === EDGE && backsOffEntry(onMainland())) {
    edgeFailures += 1;
    if (edgeFailures < EDGE_FAILURE_LIMIT) return;
    backoffUntil = Date.now() + REPROBE_MS;
    void switchOrigin(PRIMARY).then(endHold);
  }
  void probeApiOrigin(true);
}

function noteMediaFailure() {
  if (Date.now() - mediaFailedAt < MEDIA_FAILURE_GAP_MS) return;
  mediaFailedAt = Date.now();
  void probeApiOrigin(true);
}

function noteNetwork({ type, connected }: NetworkState) {
  const signature = `${type}:${connected}`;
  if (networkSignature && signature !== networkSignature && connected) {
    endHold();
    edgeFailures = 0;
    backoffUntil = 0;
    void probeApiOrigin(true);
  }
  networkSignature = signature;
}

async function probe(urgent: boolean): Promise<void> {
  const edge = usableEdge();
  const found = await takeSamples(edge, async (first, net) => {
    if (edge && (urgent || first.broken.primary || first.broken.edge)) await leaveDeadOrigin(first, net);
  });
  probedAt = Date.now();
  const isOnMainland = rememberFindings(found);
  if (isOnMainland) backoffUntil = 0;

  const edgeNow = usableEdge();
  if (edgeNow !== edge) {
    if (!edgeNow && apiBaseUrl() === EDGE) {
      await switchOrigin(PRIMARY);
      endHold();
    }
    probedAt = 0;
    // Deferred, because no probe can start before this one has ended.
    setTimeout(() => void probeApiOrigin(true), 0);
  } else if (edge) await moveToBetterOrigin(found);
  else await switchOrigin(PRIMARY);
}

async function moveToBetterOrigin(found: ProbeFindings): Promise<void> {
  const mainland = onMainland();
  const current = apiBaseUrl();
  const primary = median(found.primary);
  const edge = median(found.edge);
  const choice = chooseRoute({ current, primary, edge, mainland, PRIMARY, EDGE });
  const backHome =
    choice === homeRoute() && homeAnswered(choice === EDGE ? found.edge : found.primary, mainland);
  if (!holdsBack(Date.now(), switchedAt, current === EDGE ? edge : primary, backHome))
    await switchOrigin(choice);
}

/** Leaves a silent origin after the first pass if the other one answers. */
async function leaveDeadOrigin(found: ProbeFindings, net: NetworkRegion | undefined): Promise<void> {
  const onEdge = apiBaseUrl() === EDGE;
  const [here = Infinity] = onEdge ? found.edge : found.primary;
  const [there = Infinity] = onEdge ? found.primary : found.edge;
  if (Number.isFinite(here) || !Number.isFinite(there)) return;
  const mainland = onMainland(net);
  const leavingHome = mainland === onEdge;
  if (movesAtOnce(mainland, leavingHome, onEdge ? found.broken.edge : found.broken.primary)) {
    await switchOrigin(onEdge ? PRIMARY : EDGE);
  }
}
