import { API_QUIET_MS } from './apiActivity';

/** What decides whether the app may be switched now. Times in milliseconds. */
export type DoorFacts = {
  readonly now: number;
  /** Last back from the background. */
  readonly frontAt: number;
  readonly lastInputAt: number;
  readonly active: boolean;
  readonly signedIn: boolean;
  readonly streamConnected: boolean;
  readonly snapshotAt: number;
  readonly replyRunning: boolean;
  readonly apiQuietMs: number;
  /** How late a timer came: the scripts are busy. */
  readonly lagMs: number;
  /** Nothing begins so soon after the return. */
  readonly settleMs: number;
  /** For how long an urgent switch has found no moment. */
  readonly heldMs: number;
};

export const LAG_OK_MS = 80;
export const URGENT_LAG_OK_MS = 250;
export const DOOR_WAIT_LIMIT_MS = 8000;
export const URGENT_CATCHUP_LIMIT_MS = 15_000;
export const URGENT_HOLD_LIMIT_MS = 30_000;

type StreamFacts = Pick<DoorFacts, 'signedIn' | 'streamConnected' | 'snapshotAt' | 'frontAt'>;

/** The app knows what has happened while it was away. */
export const caughtUp = ({ signedIn, streamConnected, snapshotAt, frontAt }: StreamFacts): boolean =>
  !signedIn || (streamConnected && snapshotAt >= frontAt);

/** After a long absence: switch, ask again, or leave it be for this time. */
export function returnDoor(facts: Omit<DoorFacts, 'heldMs'>): 'go' | 'wait' | 'leave' {
  const { now, frontAt, lastInputAt, active, replyRunning, apiQuietMs, lagMs, settleMs } = facts;
  if (!active || lastInputAt > frontAt) return 'leave';
  const inFrontMs = now - frontAt;
  if (inFrontMs < settleMs) return 'wait';
  const notNow = inFrontMs >= DOOR_WAIT_LIMIT_MS ? 'leave' : 'wait';
  if (!caughtUp(facts)) return notNow;
  if (replyRunning) return 'leave';
  return apiQuietMs >= API_QUIET_MS && lagMs <= LAG_OK_MS ? 'go' : notNow;
}

type UrgentFacts = Omit<DoorFacts, 'lastInputAt' | 'replyRunning' | 'settleMs'>;

export function urgentCalm(facts: UrgentFacts): boolean {
  const { now, frontAt, active, apiQuietMs, lagMs, heldMs } = facts;
  if (!active) return false;
  if (heldMs >= URGENT_HOLD_LIMIT_MS) return true;
  if (!caughtUp(facts) && now - frontAt < URGENT_CATCHUP_LIMIT_MS) return false;
  return apiQuietMs >= API_QUIET_MS && lagMs <= URGENT_LAG_OK_MS;
}
