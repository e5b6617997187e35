/*
 * Tells the user once that the app was updated, as soon as the screen is free for it. The id of
 * the update is stored before anything is shown, and `updateSheets.notice` marks the space as
 * taken until the pill is gone. Losing the connection while the pill is visible makes it leave
 * early.
 */
import { useEffect, useState } from 'react';
import { connectionStatus, useConnectionStatus } from '@/api/connection/connectionStatus';
import { pause } from '@/lib/pause';
import { appState } from '@/platform/system/appState';
import { gate, launchHandedOver } from '../gate/gateState';
import { isSignInPage } from '../gate/routeRules';
import { isOtherUpdateShown, updateSheets } from '../release/updateSheets';
import { UpdatedPill } from './UpdatedPill';
import { SEEN_UPDATE, storeVerified, updateToSay } from './updateToSay';

const ATTEMPT_INTERVAL_MS = 1000;
const GIVE_UP_MS = 90_000;

const mayShow = () =>
  appState.current() === 'active' &&
  launchHandedOver() &&
  !isSignInPage(gate.get().page.pathname) &&
  connectionStatus() === 'online' &&
  !isOtherUpdateShown('notice');

/** Says once after an update that the app was updated. */
export function UpdateNotice() {
  const [isShown, setShown] = useState(false);
  const connection = useConnectionStatus();

  useEffect(() => {
    let isMounted = true;
    async function showWhenPossible() {
      const id = await updateToSay();
      if (id === null) return;
      // One limit for both waits: after 90 seconds in total the notice is given up.
      const deadline = Date.now() + GIVE_UP_MS;
      const waitUntilFree = async () => {
        // Unmounting ends the loop at its next turn.
        while (isMounted && Date.now() <= deadline) {
          if (mayShow()) return true;
          await pause(ATTEMPT_INTERVAL_MS);
        }
        return false;
      };
      // If storage fails, the notice isn't shown: it would appear at every start.
      const isStored = (await waitUntilFree()) && (await storeVerified(SEEN_UPDATE, id));
      // Storing takes time, so the screen may be occupied again by now.
      if (!isStored || !(await waitUntilFree())) return;
      updateSheets.notice = true;
      setShown(true);
    }
    void showWhenPossible();
    return () => {
      isMounted = false;
      // Covers an unmount while the pill is still visible, when `onGone` won't be called.
      updateSheets.notice = false;
    };
  }, []);

  if (!isShown) return null;
  return (
    <UpdatedPill
      crowded={connection !== 'online'}
      onGone={() => {
        updateSheets.notice = false;
        setShown(false);
      }}
    />
  );
}
