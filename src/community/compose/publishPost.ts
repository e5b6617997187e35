import { api } from '@/api/api';
import type { CommunityPublishBody } from '@/api/endpoints/people/community';
import { SHORT_MS } from '@/api/request/calls';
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

/** A field that wasn't changed here gets its newest text, which may come from another device. */
export async function textsToPublish(
  ownerId: string,
  attachment: PostAttachment,
  shown: PostTexts,
  filled: PostTexts,
): Promise<PostTexts> {
  const newest = await api.communityPublished(targetOf(attachment), { ownerId });
  if (!newest.post_id) return shown;
  const textOf = (field: keyof PostTexts) =>
    shown[field] === filled[field] ? (newest[field] ?? '') : shown[field];
  return { headline: textOf('headline'), caption: textOf('caption') };
}

/** If the response is lost, asks the server whether the post exists: a published file must not seem private. */
export function publishPost(ownerId: string, attachment: PostAttachment, texts: PostTexts) {
  const body = bodyOf(attachment, texts);
  return sendOrFind(
    () => api.communityPublish(body),
    async () => {
      const found = await api.communityPublished(targetOf(attachment), { ownerId, timeoutMs: SHORT_MS });
      const { post_id, headline, caption } = found;
      const isThere = post_id && (headline ?? '') === body.headline && (caption ?? '') === body.caption;
      return isThere ? { updated: undefined } : null;
    },
  );
}
