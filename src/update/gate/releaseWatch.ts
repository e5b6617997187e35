import { api } from '@/api/api';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { changeGate, gate } from './gateState';

/** "1" or "0": what the last known record said about restarts while the app is in use. */
const STORED_SWITCH = 'duriv.update.inProcessSwitch';

export const latestReleaseInfo = () => gate.get().release;

/** The server can forbid restarts into a new version while the app is in use. */
export function inAppSwitchAllowed(): boolean {
  const { release, storedSwitchAllowed } = gate.get();
  return release ? release.ota?.inProcessSwitch !== false : storedSwitchAllowed !== false;
}

/** True if this device has never learned whether the server allows restarts into a new version. */
export const isSwitchPermissionUnknown = (): boolean => {
  const { release, storedSwitchAllowed } = gate.get();
  return !release && storedSwitchAllowed === null;
};

let loading: Promise<void> | null = null;

export function loadStoredSwitchAllowed(): Promise<void> {
  loading ??= keyValueStorage.getItem(STORED_SWITCH).then(
    (stored) => {
      const isKnown = stored === '1' || stored === '0';
      if (isKnown && gate.get().storedSwitchAllowed === null)
        changeGate({ storedSwitchAllowed: stored === '1' });
    },
    () => {},
  );
  return loading;
}

let fetching: Promise<void> | null = null;
let isForAppEntry = false;

export const runningReleaseRequest = () => fetching;

/** Without an answer, the last record stays. `isAppEntry`: the user has just entered the app. */
export function fetchRelease(isAppEntry: boolean): Promise<void> {
  // The user may enter the app while a regular request is running.
  isForAppEntry ||= isAppEntry;
  fetching ??= api
    .appRelease()
    .then(
      (release) => {
        const before = gate.get();
        const allowed = release ? release.ota?.inProcessSwitch !== false : before.storedSwitchAllowed;
        changeGate({
          release,
          storedSwitchAllowed: allowed,
          ...(isForAppEntry && { releaseAtEntry: release }),
        });
        if (allowed !== null && allowed !== before.storedSwitchAllowed)
          keyValueStorage.setItem(STORED_SWITCH, allowed ? '1' : '0').catch(() => {});
      },
      () => {},
    )
    .finally(() => {
      fetching = null;
      isForAppEntry = false;
    });
  return fetching;
}

/** Versions made before the returned time must be replaced at once. Null if the running version is newer. */
export function urgentSince(runningCreatedAt: number | null): number | null {
  const urgentAfter = Date.parse(latestReleaseInfo()?.ota?.urgentAfter ?? '');
  return runningCreatedAt !== null && runningCreatedAt < urgentAfter ? urgentAfter : null;
}
