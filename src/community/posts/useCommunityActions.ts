/*
 * Bundles what a reader can do with a post, so that components get ready-made handlers. Likes go
 * through the shared query client, questions and remixes open a new chat with a prefilled text,
 * and the rest is navigation.
 */
import { useMemo } from 'react';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { queryClient } from '@/cache/queryClient';
import { openNewChatAbout } from '@/chat/requests/chatRoutes';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useToast } from '@/ui/notices/useToast';
import { openCommunityPost, openCommunityUser, openPostTarget } from './openPost';
import { toggleLike } from './postChanges';
import { postPrefill } from './postPrefill';

export function useCommunityActions() {
  const strings = useCommunityStrings();
  const toast = useToast();
  // The handlers keep their identity until the strings or the toast change.
  return useMemo(() => {
    const askAssistant = (purpose: 'remix' | 'ask') => (post: CommunityPost) =>
      openNewChatAbout({ createPrefill: postPrefill(post, strings, purpose) });
    return {
      // The returned promise is dropped, so a failure must be caught here. toggleLike has already
      // undone the edit by then, and only the message is left to show.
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
