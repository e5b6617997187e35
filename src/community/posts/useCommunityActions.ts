import { useMemo } from 'react';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { queryClient } from '@/cache/queryClient';
import { openNewChatAbout } from '@/chat/requests/chatRoutes';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useToast } from '@/ui/toast/ToastProvider';
import { requestAbout } from './askAbout';
import { openCommunityPost, openCommunityUser, openPostTarget } from './openPost';
import { toggleLike } from './postChanges';

export function useCommunityActions() {
  const strings = useCommunityStrings();
  const toast = useToast();
  return useMemo(() => {
    const askAssistant = (wish: 'remix' | 'ask') => (post: CommunityPost) =>
      openNewChatAbout({ createPrefill: requestAbout(post, strings, wish) });
    return {
      toggleLike: (post: CommunityPost) =>
        void toggleLike(queryClient, post).catch(() => toast.show(strings.failed, 'error')),
      remix: askAssistant('remix'),
      askAbout: askAssistant('ask'),
      openTarget: openPostTarget,
      openPost: openCommunityPost,
      openUser: openCommunityUser,
    };
  }, [strings, toast]);
}
