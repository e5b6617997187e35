import type { AppRelease } from '@/api/endpoints/devices/appReleases';
import { createStore } from '@/lib/store';
import type { ReloadLook } from '@/platform/system/bundleUpdater';
import { lastInputAt } from '../calm/holds';

/** After a screen has opened, no update notice or restart comes for this long. */
export const SETTLE_MS = 800;
/** For this long after the user has entered the app, a new version may be offered. */
const DOOR_MS = 12_000;

/** What the launch shows: nothing yet, the first page, or the download of a new version. */
export type LaunchView = 'wait' | 'open' | 'update';
export type OpenPage = { readonly pathname: string; readonly params: Readonly<Record<string, unknown>> };

/** State of the first check for a new version. "fetching": a version was found and is being downloaded. */
export type FirstCheck = 'looking' | 'fetching' | 'found' | 'nothing' | 'failed' | 'interrupted';

/** Steps of a restart into a new version: a poster appears, the poster fades, and the screens are unmounted. */
type SwitchStage = 'none' | 'announced' | 'fading' | 'covered';

/** The occasion of a restart: a return after a long absence, or a version that the server calls urgent. */
export type InstallDoor = 'return' | 'urgent';

/** All that decides about updates. */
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
  /** A new version was downloaded in this run. */
  readonly hasFetched: boolean;
  /** The server says that the running version must be replaced soon. */
  readonly isUrgent: boolean;
  readonly launchView: LaunchView;
  /** The launch screen has opened the first page. */
  readonly hasLaunched: boolean;
  /** The launch leads to a certain page, for example from a notification or with shared files. */
  readonly opensCertainPage: boolean;
  /** When the user last entered the app, by a launch or after a long absence. */
  readonly doorAt: number;
  /** The user last entered the app by a launch. */
  readonly isLaunchDoor: boolean;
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
  hasLaunched: false,
  opensCertainPage: false,
  doorAt: 0,
  isLaunchDoor: true,
  launchRefused: false,
  switchStage: 'none',
  installScreen: null,
  switchCover: null,
  switchFailed: false,
});

export const gate = createStore<GateState>(newRun());

export function changeGate(changes: Partial<GateState>) {
  const state = gate.get();
  const isNew = Object.entries(changes).some(([name, value]) => Reflect.get(state, name) !== value);
  if (isNew) gate.set({ ...state, ...changes });
}

export const isSwitching = () => gate.get().switchStage !== 'none';

/** The launch is over, and the user sees the app itself. */
export function launchHandedOver(): boolean {
  const { hasLaunched, launchView } = gate.get();
  return hasLaunched && launchView === 'open' && !isSwitching();
}

/** The user has just entered the app, without a link or notification, and hasn't touched anything yet. */
export function atDoor(now = Date.now()): boolean {
  const { doorAt, isLaunchDoor, opensCertainPage, arrivedAt } = gate.get();
  const sinceDoorMs = now - doorAt;
  return (
    doorAt > 0 &&
    sinceDoorMs >= SETTLE_MS &&
    sinceDoorMs < DOOR_MS &&
    !(isLaunchDoor && opensCertainPage) &&
    arrivedAt < doorAt &&
    lastInputAt() <= doorAt &&
    !isSwitching()
  );
}
