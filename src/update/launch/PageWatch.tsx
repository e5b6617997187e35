import { useGlobalSearchParams, usePathname } from 'expo-router';
import { useLayoutEffect } from 'react';
import { appQuiescing } from '@/update/calm/quiescence';
import { noteArrival } from '@/update/gate/arrivals';
import { changeGate, gate } from '@/update/gate/gateState';
import { markLaunchShown } from './launchView';

export function PageWatch() {
  const pathname = usePathname();
  const { id, tab } = useGlobalSearchParams();
  useLayoutEffect(() => {
    // While the screens are unmounted for a restart, the last page stays noted, to be opened again.
    if (appQuiescing()) return;
    changeGate({ page: { pathname, params: { id, tab } } });
    if (gate.get().installScreen) noteArrival();
    // A link opens its page without the launch screen.
    if (pathname !== '/') markLaunchShown();
  }, [pathname, id, tab]);
  return null;
}
