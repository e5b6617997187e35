import { type Href, useRouter } from 'expo-router';

/** Leaves the page for the one before it. Opened from a link it has none: `otherwise` takes its place. */
export function useGoBack(otherwise: Href = '/'): () => void {
  const router = useRouter();
  return () => (router.canGoBack() ? router.back() : router.replace(otherwise));
}
