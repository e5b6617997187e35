import { useNavigation, useRouter } from 'expo-router';
import { useRef } from 'react';

/**
 * Goes back one page, or calls `lead` if only the launch screen lies behind, as after a link. Returns false
 * if the page wasn't focused.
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

export function useLeaveOnceTo(lead: () => void): () => void {
  const leave = useLeaveTo(lead);
  const hasLeft = useRef(false);
  return useRef(() => {
    if (!hasLeft.current) hasLeft.current = leave();
  }).current;
}
