import { keepText, useKeptText } from '@/composer/drafts/useKeptText';
import type { PostAttachment } from './attachments';

export type PostTexts = { readonly headline: string; readonly caption: string };

/** What is typed for a post, by the work that its page was opened for. It outlasts an app that the system ends. */
export function useKeptTexts(given: PostAttachment | null) {
  const name = `post:${given ? `${given.kind}:${given.id}` : 'new'}`;
  const names = { headline: `${name}:headline`, caption: `${name}:caption` };
  const [headline, keepHeadline] = useKeptText(names.headline);
  const [caption, keepCaption] = useKeptText(names.caption);
  return {
    /** Null: nothing was typed in this field. */
    typed: { headline, caption },
    type(next: Partial<PostTexts>) {
      if (next.headline !== undefined) keepHeadline(next.headline);
      if (next.caption !== undefined) keepCaption(next.caption);
    },
    /** The fields show it until the page has gone. */
    forget() {
      keepText(names.headline, null);
      keepText(names.caption, null);
    },
  };
}
