import { useRouter } from 'expo-router';
import { goBackBeforeReload } from '@/platform/screen/browserHistory';

export function useGoBack(): () => void {
  const router = useRouter();
  return () => {
    if (goBackBeforeReload()) return;
    if (router.canGoBack()) router.back();
    else router.replace('/');
  };
}
