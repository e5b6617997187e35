import { useNavigation, useRouter } from 'expo-router';
import { useRef } from 'react';

/**
 * Goes back one page, or calls `openFallback` if only the launch screen lies behind, as after a link. Returns
 * false if the page wasn't focused.
 */
export function useGoBackOr(openFallback: () => void): () => boolean {
  const router = useRouter();
  const navigation = useNavigation();
  return () => {
    if (!navigation.isFocused()) return false;
    const { routes = [], index = 0 } = navigation.getState() ?? {};
    const before = routes[index - 1]?.name;
    if (before && before !== 'index') router.back();
    else openFallback();
    return true;
  };
}

/** Ignores further calls, for instance when a request ends after the user has left the page. */
export function useGoBackOnceOr(openFallback: () => void): () => void {
  const leave = useGoBackOr(openFallback);
  const hasLeft = useRef(false);
  return useRef(() => {
    if (!hasLeft.current) hasLeft.current = leave();
  }).current;
}
