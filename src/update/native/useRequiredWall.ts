/*
 * Holds back a required build until the app can be blocked without disturbing anything, then
 * returns it for good or until the release changes. The effect works out the target from the
 * remembered release and tries to place it at once, then every second. Each condition in
 * `mayBlockApp` can postpone this, and there is no time limit.
 */
import { useEffect, useRef, useState } from 'react';
import { config } from '@/config';
import { installedBuild } from '@/platform/system/appInfo';
import { updateHeld } from '../calm/holds';
import { sharedFilesWait } from '../gate/arrivals';
import { gate, launchHandedOver, SETTLE_MS } from '../gate/gateState';
import { switchUnsafeHere } from '../gate/routeRules';
import { nothingUnderWay } from '../gate/updateCalm';
import { othersShown } from '../release/updateSheets';
import { requiredBuild } from './requiredBuild';
import type { UpdateTarget } from './updateTarget';

const TRY_EVERY_MS = 1000;

function mayBlockApp(): boolean {
  // Both times come from one reading of the gate, and the more recent one must lie at least
  // `SETTLE_MS` back.
  const { doorAt, arrivedAt } = gate.get();
  return (
    launchHandedOver() &&
    !updateHeld() &&
    nothingUnderWay() &&
    !sharedFilesWait() &&
    !switchUnsafeHere() &&
    !othersShown('screen') &&
    Date.now() - Math.max(doorAt, arrivedAt) >= SETTLE_MS
  );
}

/** Returns the build that must be installed now, as soon as a calm moment allows blocking the app. */
export function useRequiredWall(): UpdateTarget | null {
  const newest = gate.use((state) => state.releaseAtEntry);
  const known = useRef(newest);
  // Without a release record, the last decision stays.
  if (newest) known.current = newest;
  // A ref suffices here, because the change in the gate store already causes the render.
  const release = known.current;
  const [wall, setWall] = useState<UpdateTarget | null>(null);

  useEffect(() => {
    const required = release && requiredBuild(release, installedBuild, config.buildChannel);
    if (!required) return setWall(null);
    const attempt = setInterval(place, TRY_EVERY_MS);
    function place() {
      if (!mayBlockApp()) return;
      setWall(required);
      // Once placed, the wall doesn't depend on calm any more, so the timer has no further use.
      clearInterval(attempt);
    }
    place();
    return () => clearInterval(attempt);
  }, [release]);
  return wall;
}
