import { API_QUIET_MS } from './apiActivity';

/** What decides whether the app may restart into a new version now. Times are in milliseconds. */
export type DoorFacts = {
  readonly now: number;
  /** When the app last came to the foreground. */
  readonly frontAt: number;
  readonly lastInputAt: number;
  readonly active: boolean;
  readonly signedIn: boolean;
  readonly streamConnected: boolean;
  /** When the account feed last sent a complete snapshot. */
  readonly snapshotAt: number;
  readonly replyRunning: boolean;
  readonly apiQuietMs: number;
  /** How late a timer fired: a delay means that the scripts are busy. */
  readonly lagMs: number;
  /** After a return to the app, no restart happens for this long. */
  readonly settleMs: number;
  /** How long an urgent restart has been waiting for a calm moment. */
  readonly heldMs: number;
};

export const LAG_OK_MS = 80;
export const URGENT_LAG_OK_MS = 250;
/** After a return, the first calm moment must come within this time. */
export const DOOR_WAIT_LIMIT_MS = 8000;
/** An urgent restart waits this long for the account feed to catch up. */
export const URGENT_CATCHUP_LIMIT_MS = 15_000;
/** An urgent restart waits this long for a calm moment, then happens anyway. */
export const URGENT_HOLD_LIMIT_MS = 30_000;

type StreamFacts = Pick<DoorFacts, 'signedIn' | 'streamConnected' | 'snapshotAt' | 'frontAt'>;

/** Whether the account feed has reported everything that happened while the app was away. */
export const caughtUp = ({ signedIn, streamConnected, snapshotAt, frontAt }: StreamFacts): boolean =>
  !signedIn || (streamConnected && snapshotAt >= frontAt);

/** Decides about the restart after a long absence. "leave": not before the next absence. */
export function returnDoor(facts: Omit<DoorFacts, 'heldMs'>): 'go' | 'wait' | 'leave' {
  const { now, frontAt, lastInputAt, active, replyRunning, apiQuietMs, lagMs, settleMs } = facts;
  if (!active || lastInputAt > frontAt) return 'leave';
  const inFrontMs = now - frontAt;
  if (inFrontMs < settleMs) return 'wait';
  const waitOrLeave = inFrontMs >= DOOR_WAIT_LIMIT_MS ? 'leave' : 'wait';
  if (!caughtUp(facts)) return waitOrLeave;
  if (replyRunning) return 'leave';
  return apiQuietMs >= API_QUIET_MS && lagMs <= LAG_OK_MS ? 'go' : waitOrLeave;
}

type UrgentFacts = Omit<DoorFacts, 'lastInputAt' | 'replyRunning' | 'settleMs'>;

/** Whether an urgent restart may happen now. */
export function urgentCalm(facts: UrgentFacts): boolean {
  const { now, frontAt, active, apiQuietMs, lagMs, heldMs } = facts;
  if (!active) return false;
  if (heldMs >= URGENT_HOLD_LIMIT_MS) return true;
  if (!caughtUp(facts) && now - frontAt < URGENT_CATCHUP_LIMIT_MS) return false;
  return apiQuietMs >= API_QUIET_MS && lagMs <= URGENT_LAG_OK_MS;
}
