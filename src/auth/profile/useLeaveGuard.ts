import { useIsFocused, useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useState } from 'react';
import { useBackCloses } from '@/platform/screen/layers';
import { useHoldUpdates } from '@/ui/forms/useHoldUpdates';

type HeldLeave = Parameters<Parameters<typeof usePreventRemove>[1]>[0]['data']['action'];

export function useLeaveGuard({ dirty, busy }: { dirty: boolean; busy: boolean }) {
  const navigation = useNavigation();
  const isInFront = useIsFocused();
  const [held, setHeld] = useState<HeldLeave | null>(null);
  useHoldUpdates(dirty || busy);
  // The browser's back button bypasses the router.
  useBackCloses((dirty || busy) && isInFront, () => navigation.goBack());
  usePreventRemove(dirty || busy, ({ data }) => {
    if (!busy) setHeld(data.action);
  });
  return {
    asking: held !== null,
    stay: () => setHeld(null),
    leave: () => {
      if (held && !busy) navigation.dispatch(held);
    },
  };
}
