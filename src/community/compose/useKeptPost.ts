import { useKeptFile } from '@/composer/drafts/useKeptFile';
import { keepText, useKeptText } from '@/composer/drafts/useKeptText';
import { parseJson } from '@/lib/parseJson';
import { fields } from '@/lib/readers';
import { attachmentFrom, type PostAttachment } from './attachments';

export type PostTexts = { readonly headline: string; readonly caption: string };

/** The parts of an unpublished post. The device keeps them until the post is published or discarded. */
export function useKeptPost(linkedAttachment: PostAttachment | null) {
  const name = `post:${linkedAttachment ? `${linkedAttachment.kind}:${linkedAttachment.id}` : 'new'}`;
  const names = { headline: `${name}:headline`, caption: `${name}:caption`, work: `${name}:work` };
  const [headline, keepHeadline] = useKeptText(names.headline);
  const [caption, keepCaption] = useKeptText(names.caption);
  const [keptAttachment, keepAttachment] = useKeptText(names.work);
  const photo = useKeptFile(`${name}:photo`);
  const [, keepPhoto] = photo;
  // Clears only the stored texts: the fields keep showing them until the page is closed.
  const forgetTexts = () => {
    keepText(names.headline, null);
    keepText(names.caption, null);
  };
  return {
    /** Null for a field in which the user hasn't typed. */
    typed: { headline, caption },
    changeTexts(next: Partial<PostTexts>) {
      if (next.headline !== undefined) keepHeadline(next.headline);
      if (next.caption !== undefined) keepCaption(next.caption);
    },
    attachment:
      keptAttachment === null ? linkedAttachment : attachmentFrom(fields(parseJson(keptAttachment)) ?? {}),
    attach: (next: PostAttachment | null) => keepAttachment(JSON.stringify(next)),
    photo,
    forgetTexts,
    forget() {
      forgetTexts();
      keepPhoto(null);
      keepText(names.work, null);
    },
  };
}
