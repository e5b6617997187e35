import { createStore } from '@/lib/store';
import type { ReloadLook } from '@/platform/system/bundleUpdater';
import { lastInputAt } from '../calm/holds';
import type { AppRelease } from '../release/releaseRecord';

/** Nothing is shown or switched while a screen only just settles. */
export const SETTLE_MS = 800;
const DOOR_MS = 12_000;

export type LaunchView = 'wait' | 'open' | 'update';
export type OpenPage = { readonly pathname: string; readonly params: Readonly<Record<string, unknown>> };

/** The first look for a new version, from "looking" to one of the last four. */
export type FirstCheck = 'looking' | 'fetching' | 'found' | 'nothing' | 'failed' | 'interrupted';

/** The way into a new version: announced by a poster, which then fades; at last the screens are gone. */
type SwitchStage = 'none' | 'announced' | 'leaving' | 'covered';

export type GateState = {
  readonly startedAt: number;
  /** Last back from the background. */
  readonly frontAt: number;
  /** A link, a tapped notification or shared files. */
  readonly arrivedAt: number;
  readonly page: OpenPage;
  readonly pageColor: string;
  readonly release: AppRelease | null;
  /** The record as it was when somebody last came in: whether this build may still run is asked only then. */
  readonly releaseAtEntry: AppRelease | null;
  /** What the last release record said about switching, as long as there is no newer one. */
  readonly storedSwitchAllowed: boolean | null;
  readonly firstCheck: FirstCheck;
  /** This run has fetched a new version. */
  readonly hasFetched: boolean;
  /** The server wants this version replaced at once. */
  readonly isUrgent: boolean;
  readonly launchView: LaunchView;
  /** The user has the app. */
  readonly launchShown: boolean;
  /** The launch leads to something particular: a page, a notification, shared files. */
  readonly openedForSomething: boolean;
  /** The user last came in, by a launch or after a long absence. */
  readonly doorAt: number;
  readonly isFirstDoor: boolean;
  /** A new version is ready, but has to wait for the next launch. */
  readonly launchRefused: boolean;
  readonly switchStage: SwitchStage;
  readonly installScreen: { readonly door: 'return' | 'urgent'; readonly openedAt: number } | null;
  /** Looks like what the device shows while the scripts start anew. */
  readonly switchCover: ReloadLook | null;
  /** A switch broke off: there is no other in this run. */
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

/** All that is known of updates in this run of the app. */
export const gate = createStore<GateState>(newRun());

/** Tells nobody when it is so already. */
export function changeGate(change: Partial<GateState>) {
  const state = gate.get();
  const isNew = Object.entries(change).some(([name, value]) => Reflect.get(state, name) !== value);
  if (isNew) gate.set({ ...state, ...change });
}

export const isSwitching = () => gate.get().switchStage !== 'none';

/** The user has the app, and it is not about to be switched. */
export function launchHandedOver(): boolean {
  const { launchShown, launchView } = gate.get();
  return launchShown && launchView === 'open' && !isSwitching();
}

/** The user has only just come in, wants nothing particular and has touched nothing yet. */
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
