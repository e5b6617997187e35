import { useEffect, useState } from 'react';
import { connectionStatus, useConnectionStatus } from '@/api/connection/connectionStatus';
import { pause } from '@/lib/pause';
import { appState } from '@/platform/system/appState';
import { gate, launchHandedOver } from '../gate/gateState';
import { isSignInPage } from '../gate/routeRules';
import { othersShown, updateSheets } from '../release/updateSheets';
import { UpdatedPill } from './UpdatedPill';
import { remember, SEEN_UPDATE, updateToSay } from './updateToSay';

const TRY_EVERY_MS = 1000;
const PATIENCE_MS = 90_000;

const isFree = () =>
  appState.current() === 'active' &&
  launchHandedOver() &&
  !isSignInPage(gate.get().page.pathname) &&
  connectionStatus() === 'online' &&
  !othersShown('notice');

export function UpdateNotice() {
  const [isShown, setShown] = useState(false);
  const connection = useConnectionStatus();

  useEffect(() => {
    let isMounted = true;
    async function tell() {
      const id = await updateToSay();
      const deadline = Date.now() + PATIENCE_MS;
      let isNoted = false;
      while (id !== null && isMounted && Date.now() <= deadline) {
        if (!isFree()) await pause(TRY_EVERY_MS);
        else if (isNoted) {
          updateSheets.notice = true;
          return setShown(true);
        } else {
          isNoted = await remember(SEEN_UPDATE, id);
          // If storage fails, the notice isn't shown: it would appear at every start.
          if (!isNoted) return;
        }
      }
    }
    void tell();
    return () => {
      isMounted = false;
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
