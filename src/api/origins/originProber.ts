import { type NetworkState, network } from '@/platform/network/network';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { appState } from '@/platform/system/appState';
import {
  apiBaseUrl,
  CN_APP_ORIGIN as EDGE,
  HAS_SEVERAL_ORIGINS,
  PRIMARY_ORIGIN as PRIMARY,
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

// The service has two origins: the primary one and an "edge" in mainland China. For users in mainland China the
// edge is normally better, for all others the primary one: that is their home. Both are measured regularly and
// whenever requests fail. While the app is away from home, it looks more often whether it can return.

const ORIGIN_KEY = 'qel.apiOrigin.v1';

let runningProbe: Promise<void> | null = null;
let probedAt = 0;
let switchedAt = 0;
let edgeBlockedUntil = 0;
let edgeFailures = 0;
let awayProbes = 0;
let mediaFailedAt = 0;
let networkSignature = '';
let watching = false;
let reprobeTimer: ReturnType<typeof setTimeout> | undefined;

const usableEdge = () => (mainlandApiAllowed() && Date.now() >= edgeBlockedUntil ? EDGE : null);
const homeRoute = () => ownRoute(onMainland(), mainlandApiAllowed(), PRIMARY, EDGE);
const isAway = () => apiBaseUrl() !== homeRoute();

/** Await this before the first request with a token. */
export async function restoreApiOrigin(): Promise<void> {
  if (!HAS_SEVERAL_ORIGINS) return;
  try {
    const [origin] = await Promise.all([keyValueStorage.getItem(ORIGIN_KEY), restoreNetworkHints()]);
    if (origin && (origin !== EDGE || mainlandApiAllowed())) setApiBaseUrl(origin);
  } catch {
    // If nothing can be read, the first probe chooses the origin.
  }
  probeUrgently();
  if (watching) return;
  watching = true;
  setNetworkFailureHandler(noteFailure);
  setNetworkSuccessHandler(() => {
    edgeFailures = 0;
  });
  setMediaFailureHandler(noteMediaFailure);
  appState.subscribe((phase) => {
    if (phase === 'active') void probeApiOrigin(isAway());
  });
  network.subscribe(noteNetwork);
}

/**
 * Measures both origins and moves to the better one, at most every 10 minutes, or every 15 seconds if
 * `urgent`.
 */
export function probeApiOrigin(urgent = false): Promise<void> {
  if (runningProbe) return runningProbe;
  if (!HAS_SEVERAL_ORIGINS || Date.now() - probedAt < (urgent ? FORCED_GAP_MS : REPROBE_MS))
    return Promise.resolve();
  runningProbe = probe(urgent)
    .catch(() => {})
    .then(() => {
      runningProbe = null;
      if (watching) planNextProbe();
    });
  return runningProbe;
}

function probeUrgently() {
  void probeApiOrigin(true);
}

function planNextProbe() {
  awayProbes = isAway() ? awayProbes + 1 : 0;
  const delay = reprobeDelay(isAway(), awayProbes - 1, edgeBlockedUntil - Date.now(), onMainland());
  clearTimeout(reprobeTimer);
  reprobeTimer = setTimeout(() => {
    if (appState.current() === 'active') void probeApiOrigin(isAway());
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
const allowImmediateSwitch = () => {
  switchedAt = 0;
};

function noteFailure() {
  // Outside mainland China, the edge is left after some failures.
  if (apiBaseUrl() === EDGE && backsOffEntry(onMainland())) {
    edgeFailures += 1;
    if (edgeFailures < EDGE_FAILURE_LIMIT) return;
    edgeBlockedUntil = Date.now() + REPROBE_MS;
    void switchOrigin(PRIMARY).then(allowImmediateSwitch);
  }
  probeUrgently();
}

function noteMediaFailure() {
  if (Date.now() - mediaFailedAt < MEDIA_FAILURE_GAP_MS) return;
  mediaFailedAt = Date.now();
  probeUrgently();
}

function noteNetwork({ type, connected }: NetworkState) {
  const signature = `${type}:${connected}`;
  if (networkSignature && signature !== networkSignature && connected) {
    allowImmediateSwitch();
    edgeFailures = 0;
    edgeBlockedUntil = 0;
    probeUrgently();
  }
  networkSignature = signature;
}

async function probe(urgent: boolean): Promise<void> {
  const edge = usableEdge();
  const findings = await takeSamples(edge, async (firstPass, region) => {
    const { refusesMedia } = firstPass;
    if (edge && (urgent || refusesMedia.primary || refusesMedia.edge))
      await leaveDeadOrigin(firstPass, region);
  });
  probedAt = Date.now();
  const isEdgeSuitable = rememberFindings(findings);
  if (isEdgeSuitable) edgeBlockedUntil = 0;

  // The servers may have just allowed or forbidden the edge. Then the origins are measured again.
  const edgeAfterwards = usableEdge();
  if (edgeAfterwards !== edge) {
    if (!edgeAfterwards && apiBaseUrl() === EDGE) {
      await switchOrigin(PRIMARY);
      allowImmediateSwitch();
    }
    probedAt = 0;
    // Deferred, because no probe can start before this one has ended.
    setTimeout(probeUrgently, 0);
  } else if (edge) await moveToBetterOrigin(findings);
  else await switchOrigin(PRIMARY);
}

async function moveToBetterOrigin(findings: ProbeFindings): Promise<void> {
  const mainland = onMainland();
  const current = apiBaseUrl();
  const primary = median(findings.primary);
  const edge = median(findings.edge);
  const choice = chooseRoute({ current, primary, edge, mainland, PRIMARY, EDGE });
  const latenciesOfChoice = choice === EDGE ? findings.edge : findings.primary;
  const returnsHome = choice === homeRoute() && homeAnswered(latenciesOfChoice, mainland);
  const currentMs = current === EDGE ? edge : primary;
  if (!holdsBack(Date.now(), switchedAt, currentMs, returnsHome)) await switchOrigin(choice);
}

/** Leaves a silent origin after the first pass if the other one answers. */
async function leaveDeadOrigin(firstPass: ProbeFindings, region: NetworkRegion | undefined): Promise<void> {
  const onEdge = apiBaseUrl() === EDGE;
  const [currentMs = Infinity] = onEdge ? firstPass.edge : firstPass.primary;
  const [otherMs = Infinity] = onEdge ? firstPass.primary : firstPass.edge;
  if (Number.isFinite(currentMs) || !Number.isFinite(otherMs)) return;
  const mainland = onMainland(region);
  // Home is the edge in mainland China, and the primary origin elsewhere.
  const leavesHome = mainland === onEdge;
  const { refusesMedia } = firstPass;
  // An origin that refuses all media is of no use, even if it answers.
  const linkBroken = onEdge ? refusesMedia.edge : refusesMedia.primary;
  if (movesAtOnce(mainland, leavesHome, linkBroken)) await switchOrigin(onEdge ? PRIMARY : EDGE);
}
