import { useRouter } from 'expo-router';

/** Leaves the page for the one before it, or for the app's first screen. */
export function useGoBack(): () => void {
  const router = useRouter();
  return () => (router.canGoBack() ? router.back() : router.replace('/'));
}
