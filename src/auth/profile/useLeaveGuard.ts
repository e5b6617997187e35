import { useIsFocused, useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useState } from 'react';
import { useBackCloses } from '@/platform/screen/layers';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';

/** Expo Router doesn't export this type. */
type NavigationAction = Parameters<Parameters<typeof usePreventRemove>[1]>[0]['data']['action'];

/** Asks before the user leaves a page with unsaved changes. */
export function useLeaveGuard({ dirty, busy }: { dirty: boolean; busy: boolean }) {
  const navigation = useNavigation();
  const isInFront = useIsFocused();
  const [blockedNavigation, setBlockedNavigation] = useState<NavigationAction | null>(null);
  useHoldAppUpdates(dirty || busy);
  // The browser's back button bypasses the router.
  useBackCloses((dirty || busy) && isInFront, () => navigation.goBack());
  usePreventRemove(dirty || busy, ({ data }) => {
    if (!busy) setBlockedNavigation(data.action);
  });
  return {
    asking: blockedNavigation !== null,
    stay: () => setBlockedNavigation(null),
    leave: () => {
      if (blockedNavigation && !busy) navigation.dispatch(blockedNavigation);
    },
  };
}
