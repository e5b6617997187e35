import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { QueryKind } from '@/cache/queryKinds';
import { communityError } from '@/community/texts/communityError';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { hasLoadFailed } from '@/lib/queryStatus';
import { NotificationFeedbackType, notificationAsync } from '@/platform/screen/haptics';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/notices/useToast';
import type { PostAttachment } from './attachments';
import { publishPost, targetOf, textsToPublish } from './publishPost';
import { type PostTexts, useKeptPost } from './useKeptPost';

const NO_POST = { response: null, headline: '', caption: '' };
/** The published texts that the fields start with. `response` is the answer that contained them. */
type PublishedTexts = PostTexts & { readonly response: unknown };

/** Never cached: the post may have been changed or deleted on another device. */
const publishedQuery = (ownerId: string, attachment: PostAttachment | null) =>
  queryOptions({
    queryKey: ['community', 'published', ownerId, attachment?.kind, attachment?.id],
    queryFn: ({ signal }) =>
      attachment ? api.communityPublished(targetOf(attachment), { ownerId, signal }) : null,
    enabled: attachment !== null,
    staleTime: 0,
    gcTime: 0,
  });

/**
 * Queries of lists that show who can open an app or file. Publishing makes it public, so they are loaded
 * again.
 */
const LISTS_BY_KIND = {
  app: ['community', 'my-apps'],
  file: ['community', 'work-docs'],
} satisfies Record<PostAttachment['kind'], QueryKind[]>;

export function usePublish(ownerId: string, linkedAttachment: PostAttachment | null) {
  const strings = useCommunityStrings();
  const toast = useToast();
  const { busy, error, setError, attempt } = useAttempt((failure) =>
    communityError(failure, strings, strings.publishFailed),
  );
  const { typed, changeTexts, attachment, attach, photo, forgetTexts, forget } =
    useKeptPost(linkedAttachment);
  const [publishedTexts, setPublishedTexts] = useState<PublishedTexts>(NO_POST);
  const [isPublished, setPublished] = useState(false);
  const check = useQuery(publishedQuery(ownerId, attachment));

  const published = check.data;
  const isChecked = Boolean(published);
  const hasPost = Boolean(published?.post_id);
  if (published && hasPost && published !== publishedTexts.response)
    setPublishedTexts({
      response: published,
      headline: published.headline ?? '',
      caption: published.caption ?? '',
    });
  const texts: PostTexts = {
    headline: typed.headline ?? publishedTexts.headline,
    caption: typed.caption ?? publishedTexts.caption,
  };
  const hasChangedTexts =
    texts.headline !== publishedTexts.headline || texts.caption !== publishedTexts.caption;
  const hasLoadedDraft = useComposerDraftsReady();
  const matchesPublished = hasLoadedDraft && isChecked && !hasChangedTexts;
  // biome-ignore lint/correctness/useExhaustiveDependencies: an unchanged draft is deleted, because it would hide later changes from another device
  useEffect(() => {
    if (matchesPublished) forgetTexts();
  }, [matchesPublished]);
  const isReady = attachment !== null && isChecked && !busy;

  const publish = async () => {
    if (!attachment || !isReady) return;
    await attempt(async () => {
      const { updated } = await publishPost(
        ownerId,
        attachment,
        await textsToPublish(ownerId, attachment, texts, publishedTexts),
      );
      setPublished(true);
      forget();
      void notificationAsync(NotificationFeedbackType.Success);
      // `updated` is missing if the response was lost.
      toast.success((updated ?? hasPost) ? strings.updated : strings.published);
      for (const kind of LISTS_BY_KIND[attachment.kind])
        queryClient.invalidateQueries({ queryKey: [kind] }).catch(() => {});
    });
  };

  return {
    attachment,
    attach(next: PostAttachment | null) {
      attach(next);
      setError(null);
    },
    photo,
    texts,
    changeTexts(next: Partial<PostTexts>) {
      changeTexts(next);
      setError(null);
    },
    isEdit: hasPost,
    isReady,
    /** True if the app couldn't find out whether a post exists. Publishing could overwrite its texts. */
    cannotCheck: attachment !== null && !isChecked && hasLoadFailed(check),
    checkAgain: () => void check.refetch(),
    isChanged: hasChangedTexts || attachment?.id !== linkedAttachment?.id,
    isPublishing: busy,
    isPublished,
    forget,
    error,
    publish,
  };
}
