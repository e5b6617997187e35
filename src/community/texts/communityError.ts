/*
 * Finds the text to show for a failed community request, by the error code that the server sent.
 */
import { readFailure } from '@/lib/failure';
import type { CommunityStrings } from './communityStrings';

/**
 * null is allowed as a key because a failure may have no code. The lookup then finds nothing and
 * the fallback is used.
 */
const TEXT_KEY_OF_CODE: ReadonlyMap<string | null, keyof CommunityStrings> = new Map([
  ['COMMUNITY_RATE_LIMIT', 'errRate'],
  ['UGC_CONTENT_UNSAFE', 'errUnsafe'],
  ['COMMUNITY_PASSWORD', 'errPassword'],
  ['COMMUNITY_APP_OFF', 'errAppOff'],
  ['COMMUNITY_FOLDER', 'errFolder'],
  ['COMMUNITY_BAD_KIND', 'errBadKind'],
  ['COMMUNITY_COMMENT_GONE', 'errCommentGone'],
  ['COMMUNITY_NOT_FOUND', 'errGone'],
  ['COMMUNITY_TARGET_GONE', 'errTargetGone'],
]);

export function communityError(
  error: unknown,
  strings: CommunityStrings,
  fallback: string = strings.failed,
): string {
  const key = TEXT_KEY_OF_CODE.get(readFailure(error).code);
  return key ? strings[key] : fallback;
}
