import type { CommunityPost } from '@/api/endpoints/people/community';
import { titleInMessage } from '@/chat/requests/appReference';
import { type CommunityStrings, fill } from '@/community/texts/communityStrings';
import { oneLine } from '@/lib/oneLine';

const PRODUCT_TAG = /<\/?qel[^<>]*>?/gi;

/** Titles are written by strangers: in a message to the assistant they are one line of text, and no markup. */
function plainTitle(title: string | null | undefined): string {
  let plain = titleInMessage(title ?? '');
  // What is left around a tag may be another one.
  while (plain.search(PRODUCT_TAG) >= 0) plain = plain.replace(PRODUCT_TAG, '');
  return oneLine(plain);
}

/** The message to the assistant about a post, or the wish for one like it. */
export function requestAbout(
  { kind, title, app, file }: CommunityPost,
  strings: CommunityStrings,
  wish: 'remix' | 'ask',
): string {
  const asked = kind === 'app' ? strings.askAppPrefill : strings.askFilePrefill;
  const url = kind === 'app' ? app?.url : file?.url;
  return fill(wish === 'remix' ? strings.remixPrefill : asked, { title: plainTitle(title), url }).trim();
}
