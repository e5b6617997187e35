import { useNavigation, useRouter } from 'expo-router';

/** Leaves a page for the one before it; opened by a link, it has only the app's first screen there, and leads on. */
export function useLeaveTo(lead: () => void): () => void {
  const router = useRouter();
  const navigation = useNavigation();
  return () => {
    const { routes = [], index = 0 } = navigation.getState() ?? {};
    const before = routes[index - 1]?.name;
    if (before && before !== 'index') router.back();
    else lead();
  };
}
