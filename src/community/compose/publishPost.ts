import { api } from '@/api/api';
import type { CommunityPublishBody } from '@/api/endpoints/people/community';
import { SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { sendOrFind } from '@/api/request/lostAnswers';
import type { PostAttachment } from './attachments';
import type { PostTexts } from './useKeptPost';

export const targetOf = ({ kind, id }: PostAttachment) => (kind === 'app' ? { appId: id } : { fileId: id });

const bodyOf = ({ kind, id }: PostAttachment, { headline, caption }: PostTexts): CommunityPublishBody => ({
  kind,
  ...(kind === 'app' ? { app_id: id } : { file_id: id }),
  headline: headline.trim(),
  caption: caption.trim(),
  topics: [],
});

/**
 * `published` are the texts of the existing post when the page was opened. A field that the user hasn't changed
 * since gets its newest text, which may come from another device.
 */
export async function textsToPublish(
  ownerId: string,
  attachment: PostAttachment,
  texts: PostTexts,
  published: PostTexts,
): Promise<PostTexts> {
  const newest = await api.communityPublished(targetOf(attachment), { ownerId });
  if (!newest.post_id) return texts;
  const textOf = (field: keyof PostTexts) =>
    texts[field] === published[field] ? (newest[field] ?? '') : texts[field];
  return { headline: textOf('headline'), caption: textOf('caption') };
}

/** If the response is lost, asks the server whether the post exists: a published file must not seem private. */
export function publishPost(ownerId: string, attachment: PostAttachment, texts: PostTexts) {
  const body = bodyOf(attachment, texts);
  return sendOrFind(
    () => api.communityPublish(body),
    async () => {
      const found = await api.communityPublished(targetOf(attachment), {
        ownerId,
        timeoutMs: SHORT_TIMEOUT_MS,
      });
      const { post_id, headline, caption } = found;
      const isPublished = post_id && (headline ?? '') === body.headline && (caption ?? '') === body.caption;
      // Only the lost response said whether the post is new.
      return isPublished ? { updated: undefined } : null;
    },
  );
}
