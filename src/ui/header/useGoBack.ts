import { useRouter } from 'expo-router';
import { returnToSeenPage } from '@/platform/screen/seenPages';

/** Leaves the page for the one before it, or for the app's first screen. */
export function useGoBack(): () => void {
  const router = useRouter();
  return () => {
    if (returnToSeenPage()) return;
    if (router.canGoBack()) router.back();
    else router.replace('/');
  };
}
