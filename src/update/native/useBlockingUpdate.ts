/*
 * Returns the build that must be installed, but only once the app is in a state that may be
 * interrupted. The release comes from the gate store, `requiredBuild` turns it into a target, and
 * a timer then asks `mayBlockApp` until it agrees. After that the target stays in state, even if
 * the app becomes busy again.
 */
import { useEffect, useRef, useState } from 'react';
import { config } from '@/config';
import { installedBuild } from '@/platform/system/appInfo';
import { updateHeld } from '../calm/holds';
import { hasWaitingSharedFiles } from '../gate/arrivals';
import { gate, launchHandedOver, SETTLE_MS } from '../gate/gateState';
import { switchUnsafeHere } from '../gate/routeRules';
import { isNothingInProgress } from '../gate/updateCalm';
import { isOtherUpdateShown } from '../release/updateSheets';
import { requiredBuild } from './requiredBuild';
import type { UpdateTarget } from './updateTarget';

const ATTEMPT_INTERVAL_MS = 1000;

function mayBlockApp(): boolean {
  // The later of the two times counts, so a new arrival starts the settling time again.
  const { doorAt, arrivedAt } = gate.get();
  return (
    launchHandedOver() &&
    !updateHeld() &&
    isNothingInProgress() &&
    !hasWaitingSharedFiles() &&
    !switchUnsafeHere() &&
    !isOtherUpdateShown('screen') &&
    Date.now() - Math.max(doorAt, arrivedAt) >= SETTLE_MS
  );
}

/** Returns the build that must be installed now, as soon as a calm moment allows blocking the app. */
export function useBlockingUpdate(): UpdateTarget | null {
  const releaseAtEntry = gate.use((state) => state.releaseAtEntry);
  const lastRelease = useRef(releaseAtEntry);
  // Without a release record, the last decision stays.
  if (releaseAtEntry) lastRelease.current = releaseAtEntry;
  const release = lastRelease.current;
  const [blockingUpdate, setBlockingUpdate] = useState<UpdateTarget | null>(null);

  useEffect(() => {
    const required = release && requiredBuild(release, installedBuild, config.buildChannel);
    // A newer release record that requires nothing lifts an existing block.
    if (!required) return setBlockingUpdate(null);
    // The timer must exist before the direct call below, because `blockIfCalm` clears it on
    // success.
    const attempts = setInterval(blockIfCalm, ATTEMPT_INTERVAL_MS);
    function blockIfCalm() {
      if (!mayBlockApp()) return;
      setBlockingUpdate(required);
      clearInterval(attempts);
    }
    blockIfCalm();
    return () => clearInterval(attempts);
  }, [release]);
  return blockingUpdate;
}
