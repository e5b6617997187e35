import { isRecord } from '@/lib/isRecord';

/** The normal time between two probes, and how long the edge stays unused after failures. */
export const REPROBE_MS = 600_000;
export const SAMPLES = 3;
export const SAMPLE_TIMEOUT_MS = 6000;
/**
 * In mainland China, the primary origin is used only if the edge takes longer than this and the primary is
 * faster by the factor below.
 */
export const EDGE_SLOW_MS = 4000;
export const EDGE_SLOW_FACTOR = 2;
/** How long a new origin is kept, see `holdsBack`. */
export const SWITCH_HOLD_MS = 300_000;
/** The minimum time between the end of a probe and an urgent one. */
export const FORCED_GAP_MS = 15_000;
/**
 * The first delay between probes while the app isn't on the user's normal origin. The delay doubles each time, in
 * mainland China up to the limit below.
 */
export const FALLBACK_REPROBE_MS = 60_000;
export const MAINLAND_AWAY_REPROBE_MS = 120_000;
/** Pictures often fail together: after one has started a probe, the others are ignored for this long. */
export const MEDIA_FAILURE_GAP_MS = 60_000;
/** Failed requests in a row after which users outside mainland China leave the edge. */
export const EDGE_FAILURE_LIMIT = 3;
/** This file doesn't exist: a working origin answers 404, a broken one rejects the token first. */
export const MEDIA_PROBE_PATH =
  '/sandbox/e0e0e0e0-0000-4000-8000-000000001204/files/download?path=db%3A00000000-0000-4000-8000-000000000000';

export type MediaAnswer = 'ok' | 'denied' | 'unknown';

export function readMediaAnswer(status: number, body?: unknown): MediaAnswer {
  if (status === 401 || status === 403) return 'denied';
  if (status !== 404) return 'unknown';
  return isRecord(body) && typeof body.detail === 'string' ? 'ok' : 'denied';
}

/** If only one of the two origins rejects the token, that origin is broken, not the token. */
export const mediaBroken = (here: MediaAnswer, there: MediaAnswer) => here === 'denied' && there === 'ok';

/**
 * `PRIMARY` and `EDGE` are the addresses of the two origins, `primary` and `edge` their median latencies in ms
 * (Infinity without an answer).
 */
export function chooseRoute(facts: {
  current: string;
  primary: number;
  edge: number;
  mainland: boolean;
  PRIMARY: string;
  EDGE: string;
}): string {
  const { current, primary, edge, mainland, PRIMARY, EDGE } = facts;
  if (primary === Infinity && edge === Infinity) return current;
  if (primary === Infinity) return EDGE;
  if (edge === Infinity || !mainland) return PRIMARY;
  return edge > EDGE_SLOW_MS && primary * EDGE_SLOW_FACTOR <= edge ? PRIMARY : EDGE;
}

/** Whether failed requests lead away from the edge. In mainland China it is the normal origin and stays in use. */
export const backsOffEntry = (mainland: boolean) => !mainland;

/**
 * Whether one unanswered sample is enough to leave an origin. In mainland China, the app leaves the user's
 * normal origin that early only if its link is broken.
 */
export const movesAtOnce = (mainland: boolean, leavingHome: boolean, linkBroken: boolean) =>
  linkBroken || !(mainland && leavingHome);

/** Whether enough samples were answered to return to the user's normal origin. */
export function homeAnswered(latencies: readonly number[], mainland: boolean): boolean {
  const answers = latencies.filter(Number.isFinite).length;
  if (!latencies.length) return false;
  return mainland ? answers > latencies.length / 2 : answers === latencies.length;
}

/** The user's normal origin. */
export const ownRoute = (mainland: boolean, edgeAllowed: boolean, PRIMARY: string, EDGE: string) =>
  mainland && edgeAllowed ? EDGE : PRIMARY;

/**
 * After a change of origin, the new one is kept for a while if it answers, except to return to the user's
 * normal origin.
 */
export const holdsBack = (now: number, switchedAt: number, currentMs: number, backHome: boolean) =>
  now - switchedAt < SWITCH_HOLD_MS && Number.isFinite(currentMs) && !backHome;

/** The time until the next probe. `backoffLeftMs` is how long the edge still stays unused. */
export function reprobeDelay(
  away: boolean,
  awayProbes: number,
  backoffLeftMs: number,
  mainland = false,
): number {
  if (!away) return REPROBE_MS;
  const doublings = Math.min(Math.max(awayProbes, 0), 10);
  const delay = Math.min(
    mainland ? MAINLAND_AWAY_REPROBE_MS : REPROBE_MS,
    FALLBACK_REPROBE_MS * 2 ** doublings,
  );
  return backoffLeftMs > 0 ? Math.max(delay, backoffLeftMs + 1000) : delay;
}

export function median(latencies: readonly number[]): number {
  // For two Infinities, a - b would be NaN.
  const sorted = [...latencies].sort((a, b) => (a === b ? 0 : a - b));
  return sorted[Math.floor(sorted.length / 2)] ?? Infinity;
}
