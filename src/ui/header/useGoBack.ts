import { useRouter } from 'expo-router';
import { goBackBeforeReload } from '@/platform/screen/browserHistory';

/** Leaves the page for the one before it, or for the app's first screen. */
export function useGoBack(): () => void {
  const router = useRouter();
  return () => {
    if (goBackBeforeReload()) return;
    if (router.canGoBack()) router.back();
    else router.replace('/');
  };
}
