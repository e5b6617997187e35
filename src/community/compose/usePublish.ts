import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { QueryKind } from '@/cache/queryKinds';
import { communityError } from '@/community/texts/communityError';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { isUnreadable } from '@/lib/readings';
import { NotificationFeedbackType, notificationAsync } from '@/platform/screen/haptics';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/toast/ToastProvider';
import type { PostAttachment } from './attachments';
import { publishPost, targetOf, textsToPublish } from './publishPost';
import { type PostTexts, useKeptPost } from './useKeptPost';

const NO_POST = { from: null, headline: '', caption: '' };
/** What the fields begin with, and the answer that it came with. */
type Filled = PostTexts & { readonly from: unknown };

/** Always asked anew: the post may have been changed or deleted on another device. */
const publishedQuery = (ownerId: string, attachment: PostAttachment | null) =>
  queryOptions({
    queryKey: ['community', 'published', ownerId, attachment?.kind, attachment?.id],
    queryFn: ({ signal }) =>
      attachment ? api.communityPublished(targetOf(attachment), { ownerId, signal }) : null,
    enabled: attachment !== null,
    staleTime: 0,
    gcTime: 0,
  });

/** Lists that say who may open the work: everybody, from now on. */
const LISTED_IN = {
  app: ['community', 'my-apps'],
  file: ['community', 'work-docs'],
} satisfies Record<PostAttachment['kind'], QueryKind[]>;

/** A post while it is written. What has one already is edited. */
export function usePublish(ownerId: string, given: PostAttachment | null) {
  const strings = useCommunityStrings();
  const toast = useToast();
  const { busy, error, setError, attempt } = useAttempt((failure) =>
    communityError(failure, strings, strings.publishFailed),
  );
  const { typed, type, attachment, attach, photo, forgetTexts, forget } = useKeptPost(given);
  const [filled, setFilled] = useState<Filled>(NO_POST);
  const [isPublished, setPublished] = useState(false);
  const check = useQuery(publishedQuery(ownerId, attachment));

  const known = check.data;
  if (known?.post_id && known !== filled.from)
    setFilled({ from: known, headline: known.headline ?? '', caption: known.caption ?? '' });
  // The published text of one field comes also while the other one is being written.
  const texts: PostTexts = {
    headline: typed.headline ?? filled.headline,
    caption: typed.caption ?? filled.caption,
  };
  const isTyped = texts.headline !== filled.headline || texts.caption !== filled.caption;
  // What the last run of the app left may come later than the post.
  const isAsPublished = useComposerDraftsReady() && Boolean(known) && !isTyped;
  // biome-ignore lint/correctness/useExhaustiveDependencies: kept, it would hide what another device changes later
  useEffect(() => {
    if (isAsPublished) forgetTexts();
  }, [isAsPublished]);
  const isReady = attachment !== null && Boolean(known) && !busy;

  const publish = async () => {
    if (!attachment || !isReady) return;
    await attempt(async () => {
      const { updated } = await publishPost(
        ownerId,
        attachment,
        await textsToPublish(ownerId, attachment, texts, filled),
      );
      setPublished(true);
      forget();
      void notificationAsync(NotificationFeedbackType.Success);
      // Found out after a lost answer, it doesn't say which of the two it was.
      toast.success((updated ?? known?.post_id) ? strings.updated : strings.published);
      for (const kind of LISTED_IN[attachment.kind])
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
    type(next: Partial<PostTexts>) {
      type(next);
      setError(null);
    },
    /** The work has a post, which this one changes. */
    isEdit: Boolean(known?.post_id),
    isReady,
    /** Nobody knows whether there is a post: to publish might empty its texts. */
    cannotCheck: attachment !== null && !known && isUnreadable(check),
    checkAgain: () => void check.refetch(),
    /** Something would be lost by leaving. */
    isChanged: isTyped || attachment?.id !== given?.id,
    isPublishing: busy,
    isPublished,
    /** The user doesn't want what they typed. */
    forget,
    error,
    publish,
  };
}
