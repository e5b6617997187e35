import { createStore } from '@/lib/store';
import type { ReloadLook } from '@/platform/system/bundleUpdater';
import { lastInputAt } from '../calm/holds';
import type { AppRelease } from '../release/releaseRecord';

/** After a screen has opened, no update notice or restart comes for this long. */
export const SETTLE_MS = 800;
const DOOR_MS = 12_000;

export type LaunchView = 'wait' | 'open' | 'update';
export type OpenPage = { readonly pathname: string; readonly params: Readonly<Record<string, unknown>> };

export type FirstCheck = 'looking' | 'fetching' | 'found' | 'nothing' | 'failed' | 'interrupted';

/** Steps of a restart into a new version: a poster appears, the poster fades, and the screens are unmounted. */
type SwitchStage = 'none' | 'announced' | 'leaving' | 'covered';

/** The occasion of a restart: a return after a long absence, or a version that the server calls urgent. */
export type InstallDoor = 'return' | 'urgent';

export type GateState = {
  readonly startedAt: number;
  /** When the app last came to the foreground. */
  readonly frontAt: number;
  /** When the user last followed a link, tapped a notification or shared files. */
  readonly arrivedAt: number;
  readonly page: OpenPage;
  readonly pageColor: string;
  readonly release: AppRelease | null;
  /** The release record when the user last entered the app. Builds that are too old are blocked only then. */
  readonly releaseAtEntry: AppRelease | null;
  /** Whether the last known release record allowed restarts into a new version. Null if there was no record. */
  readonly storedSwitchAllowed: boolean | null;
  readonly firstCheck: FirstCheck;
  readonly hasFetched: boolean;
  readonly isUrgent: boolean;
  readonly launchView: LaunchView;
  /** The launch screen has opened the first page. */
  readonly launchShown: boolean;
  /** The launch leads to a certain page, for example from a notification or with shared files. */
  readonly openedForSomething: boolean;
  /** When the user last entered the app, by a launch or after a long absence. */
  readonly doorAt: number;
  readonly isFirstDoor: boolean;
  /** A new version is ready, but may only be used after the next launch. */
  readonly launchRefused: boolean;
  readonly switchStage: SwitchStage;
  readonly installScreen: { readonly door: InstallDoor; readonly openedAt: number } | null;
  /** Covers the screens like the picture that Android shows during the restart. */
  readonly switchCover: ReloadLook | null;
  /** A restart into a new version has failed, and isn't tried again in this run. */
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
