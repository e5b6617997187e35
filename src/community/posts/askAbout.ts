/*
 * Builds the message text for a wish to remix a post or to ask about it, by filling a translated
 * template with the post's title and URL.
 */
import type { CommunityPost } from '@/api/endpoints/people/community';
import { titleInMessage } from '@/chat/requests/appReference';
import { type CommunityStrings, fill } from '@/community/texts/communityStrings';

export function requestAbout(
  { kind, title, app, file }: CommunityPost,
  strings: CommunityStrings,
  wish: 'remix' | 'ask',
): string {
  // Used only for 'ask'; a remix has one template for apps and files.
  const asked = kind === 'app' ? strings.askAppPrefill : strings.askFilePrefill;
  const url = kind === 'app' ? app?.url : file?.url;
  return fill(wish === 'remix' ? strings.remixPrefill : asked, {
    title: titleInMessage(title ?? ''),
    url,
  }).trim();
}
