import { useKeptFile } from '@/composer/drafts/useKeptFile';
import { keepText, useKeptText } from '@/composer/drafts/useKeptText';
import { parseJson } from '@/lib/parseJson';
import { fields } from '@/lib/readers';
import { attachmentFrom, type PostAttachment } from './attachments';

export type PostTexts = { readonly headline: string; readonly caption: string };

export function useKeptPost(given: PostAttachment | null) {
  const name = `post:${given ? `${given.kind}:${given.id}` : 'new'}`;
  const names = { headline: `${name}:headline`, caption: `${name}:caption`, work: `${name}:work` };
  const [headline, keepHeadline] = useKeptText(names.headline);
  const [caption, keepCaption] = useKeptText(names.caption);
  const [work, keepWork] = useKeptText(names.work);
  const photo = useKeptFile(`${name}:photo`);
  // Clears only the stored texts: the fields keep showing them until the page is closed.
  const forgetTexts = () => {
    keepText(names.headline, null);
    keepText(names.caption, null);
  };
  return {
    typed: { headline, caption },
    type(next: Partial<PostTexts>) {
      if (next.headline !== undefined) keepHeadline(next.headline);
      if (next.caption !== undefined) keepCaption(next.caption);
    },
    attachment: work === null ? given : attachmentFrom(fields(parseJson(work)) ?? {}),
    attach: (next: PostAttachment | null) => keepWork(JSON.stringify(next)),
    photo,
    forgetTexts,
    forget() {
      forgetTexts();
      photo[1](null);
      keepText(names.work, null);
    },
  };
}
