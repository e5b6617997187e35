import { useRouter } from 'expo-router';
import { goBackBeforeReload } from '@/platform/screen/browserHistory';

/** Returns to the previous page, or opens the first screen if there is none. */
export function useGoBack(): () => void {
  const router = useRouter();
  return () => {
    if (goBackBeforeReload()) return;
    if (router.canGoBack()) router.back();
    else router.replace('/');
  };
}
