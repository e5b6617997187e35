import type { CommunityPost } from '@/api/endpoints/people/community';
import { titleInMessage } from '@/chat/requests/appReference';
import { type CommunityStrings, fill } from '@/community/texts/communityStrings';

/** The text with which a new chat about a post begins. "remix" asks for an app like the one in the post. */
export function postPrefill(
  { kind, title, app, file }: CommunityPost,
  strings: CommunityStrings,
  purpose: 'remix' | 'ask',
): string {
  const askText = kind === 'app' ? strings.askAppPrefill : strings.askFilePrefill;
  const url = kind === 'app' ? app?.url : file?.url;
  return fill(purpose === 'remix' ? strings.remixPrefill : askText, {
    title: titleInMessage(title ?? ''),
    url,
  }).trim();
}
