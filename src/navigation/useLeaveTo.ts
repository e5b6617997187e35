import { useNavigation, useRouter } from 'expo-router';
import { useRef } from 'react';

/**
 * Leaves a page for the one before it; opened by a link, it has only the app's first screen there, and leads on. Answers
 * whether it did: who has gone elsewhere meanwhile stays there.
 */
export function useLeaveTo(lead: () => void): () => boolean {
  const router = useRouter();
  const navigation = useNavigation();
  return () => {
    if (!navigation.isFocused()) return false;
    const { routes = [], index = 0 } = navigation.getState() ?? {};
    const before = routes[index - 1]?.name;
    if (before && before !== 'index') router.back();
    else lead();
    return true;
  };
}

/** The same for a page that may have several reasons to close at once. */
export function useLeaveOnceTo(lead: () => void): () => void {
  const leave = useLeaveTo(lead);
  const hasLeft = useRef(false);
  return useRef(() => {
    if (!hasLeft.current) hasLeft.current = leave();
  }).current;
}
