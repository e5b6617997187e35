import { isRecord } from '@/lib/isRecord';

/** Normal time between two probes, least gap before an unforced one, and how long a failing edge is left alone. */
export const REPROBE_MS = 600_000;
export const SAMPLES = 3;
export const SAMPLE_TIMEOUT_MS = 6000;
/** On the mainland the edge is slow above this, and loses when the primary is faster by the factor. */
export const EDGE_SLOW_MS = 4000;
export const EDGE_SLOW_FACTOR = 2;
export const SWITCH_HOLD_MS = 300_000;
/** Least time between the end of a probe and an urgent one. */
export const FORCED_GAP_MS = 15_000;
/** Away from home the first probe follows after this, each further one after twice the time. */
export const FALLBACK_REPROBE_MS = 60_000;
export const MEDIA_FAILURE_GAP_MS = 60_000;
export const MAINLAND_AWAY_REPROBE_MS = 120_000;
/** Failed calls in a row after which somebody outside the mainland leaves the edge. */
export const EDGE_FAILURE_LIMIT = 3;
/** A file that doesn't exist: a working link answers so, a broken one refuses the token. */
export const MEDIA_PROBE_PATH =
  '/sandbox/e0e0e0e0-0000-4000-8000-000000001204/files/download?path=db%3A00000000-0000-4000-8000-000000000000';

export type MediaAnswer = 'ok' | 'denied' | 'unknown';

export function readMediaAnswer(status: number, body?: unknown): MediaAnswer {
  if (status === 401 || status === 403) return 'denied';
  if (status !== 404) return 'unknown';
  return isRecord(body) && typeof body.detail === 'string' ? 'ok' : 'denied';
}

/** A token refused here and accepted there: it's this origin's fault. */
export const mediaBroken = (here: MediaAnswer, there: MediaAnswer) => here === 'denied' && there === 'ok';

/** Latencies are medians in ms, infinity for an origin that doesn't answer. */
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

/** On the mainland the edge is home, and failures there don't shut it out. */
export const backsOffEntry = (mainland: boolean) => !mainland;

export const movesAtOnce = (mainland: boolean, leavingHome: boolean, linkBroken: boolean) =>
  linkBroken || !(mainland && leavingHome);

export function homeAnswered(latencies: readonly number[], mainland: boolean): boolean {
  const answers = latencies.filter(Number.isFinite).length;
  if (!latencies.length) return false;
  return mainland ? answers > latencies.length / 2 : answers === latencies.length;
}

export const ownRoute = (mainland: boolean, edgeAllowed: boolean, PRIMARY: string, EDGE: string) =>
  mainland && edgeAllowed ? EDGE : PRIMARY;

/** After a switch an origin that still answers is kept for a while, except to return home. */
export const holdsBack = (now: number, switchedAt: number, currentMs: number, backHome: boolean) =>
  now - switchedAt < SWITCH_HOLD_MS && Number.isFinite(currentMs) && !backHome;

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
  // Plain subtraction gives no number for two infinities.
  const sorted = [...latencies].sort((a, b) => (a === b ? 0 : a - b));
  return sorted[Math.floor(sorted.length / 2)] ?? Infinity;
}
