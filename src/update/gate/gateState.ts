import { createStore } from '@/lib/store';
import type { ReloadLook } from '@/platform/system/bundleUpdater';
import { lastInputAt } from '../calm/holds';
import type { AppRelease } from '../release/releaseRecord';

/** After a screen has opened, nothing is shown or switched for this long. */
export const SETTLE_MS = 800;
const DOOR_MS = 12_000;

export type LaunchView = 'wait' | 'open' | 'update';
export type OpenPage = { readonly pathname: string; readonly params: Readonly<Record<string, unknown>> };

/** The first check for a new version in this run. It ends with one of the last four values. */
export type FirstCheck = 'looking' | 'fetching' | 'found' | 'nothing' | 'failed' | 'interrupted';

/** The steps of a switch: a poster announces it, the poster fades, and the screens are unmounted. */
type SwitchStage = 'none' | 'announced' | 'leaving' | 'covered';

export type GateState = {
  readonly startedAt: number;
  /** When the app last came to the foreground. */
  readonly frontAt: number;
  /** When the user last followed a link, tapped a notification or shared files. */
  readonly arrivedAt: number;
  readonly page: OpenPage;
  readonly pageColor: string;
  readonly release: AppRelease | null;
  /**
   * The release record when the user last entered the app. Only then is it checked whether this build is
   * still allowed.
   */
  readonly releaseAtEntry: AppRelease | null;
  /** Whether the last known release record allowed switches; null if there was none. */
  readonly storedSwitchAllowed: boolean | null;
  readonly firstCheck: FirstCheck;
  readonly hasFetched: boolean;
  /** The server wants the running version replaced as soon as possible. */
  readonly isUrgent: boolean;
  readonly launchView: LaunchView;
  /** The launch screen has opened the app for the user. */
  readonly launchShown: boolean;
  /** The launch leads to a certain page, for example from a notification or with shared files. */
  readonly openedForSomething: boolean;
  /** When the user last entered the app, by a launch or after a long absence. */
  readonly doorAt: number;
  readonly isFirstDoor: boolean;
  /** A new version is ready, but may only be used after the next launch. */
  readonly launchRefused: boolean;
  readonly switchStage: SwitchStage;
  readonly installScreen: { readonly door: 'return' | 'urgent'; readonly openedAt: number } | null;
  /** Looks like the system's picture during the restart. */
  readonly switchCover: ReloadLook | null;
  /** A switch has failed. There is no second attempt in this run. */
  readonly switchFailed: boolean;
};

export const newRun = (now = Date.now()): GateState => ({
  startedAt: now,
  frontAt: now,
  arrivedAt: 0,
  page: { pathname: '/', params: {} },
  pageColor: '#FFFFFF',
  release: null,
  releaseAtEntry: null,
  storedSwitchAllowed: null,
  firstCheck: 'looking',
  hasFetched: false,
  isUrgent: false,
  launchView: 'wait',
  launchShown: false,
  openedForSomething: false,
  doorAt: 0,
  isFirstDoor: true,
  launchRefused: false,
  switchStage: 'none',
  installScreen: null,
  switchCover: null,
  switchFailed: false,
});

export const gate = createStore<GateState>(newRun());

export function changeGate(change: Partial<GateState>) {
  const state = gate.get();
  const isNew = Object.entries(change).some(([name, value]) => Reflect.get(state, name) !== value);
  if (isNew) gate.set({ ...state, ...change });
}

export const isSwitching = () => gate.get().switchStage !== 'none';

/** The user can use the app, and no switch is running. */
export function launchHandedOver(): boolean {
  const { launchShown, launchView } = gate.get();
  return launchShown && launchView === 'open' && !isSwitching();
}

/** The user has just entered the app, without a link or notification, and hasn't touched anything yet. */
export function atDoor(now = Date.now()): boolean {
  const { doorAt, isFirstDoor, openedForSomething, arrivedAt } = gate.get();
  const since = now - doorAt;
  return (
    doorAt > 0 &&
    since >= SETTLE_MS &&
    since < DOOR_MS &&
    !(isFirstDoor && openedForSomething) &&
    arrivedAt < doorAt &&
    lastInputAt() <= doorAt &&
    !isSwitching()
  );
}
