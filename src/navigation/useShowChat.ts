import { useNavigationContainerRef, useRouter } from 'expo-router';
import { asHref } from './openRoutes';
import { returnToConversation } from './returnToConversation';

/** Goes back to the chat, or opens it in place of the current page. */
export function useShowChat(id: string) {
  const router = useRouter();
  const screens = useNavigationContainerRef();
  return () => {
    if (!returnToConversation({ kind: 'chat', id }, screens.getRootState())) {
      router.replace(asHref({ pathname: '/chat/[id]', params: { id } }));
    }
  };
}
