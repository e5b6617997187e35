/*
 * Builds the addresses and headers for viewing shared files and conversations. Tokens and ids are
 * percent-encoded, so a slash in one can't add a path segment. An unlock token becomes its own
 * header beside the account's authorization, and an empty one adds none.
 */
import { url } from '@/api/origins/apiAddress';
import { withShareError } from '@/api/request/apiError';
import { type RequestOptions, request } from '@/api/request/request';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';

/** Carries the token that the server returns for the right password of a share. */
export const SHARE_UNLOCK_HEADER = 'X-Share-Unlock';

const unlockHeader = (unlockToken: string | null | undefined): Record<string, string> =>
  unlockToken ? { [SHARE_UNLOCK_HEADER]: unlockToken } : {};

type QueryValues = Readonly<Record<string, string | number | boolean | null | undefined>>;

export function sharedFileUrl(
  shareToken: string,
  path: 'preview' | 'download',
  query: string | QueryValues = '',
) {
  const address = url(`/knowledge-base/shared/${encodeURIComponent(shareToken)}/${path}`);
  // A string is taken as already encoded and only loses its leading separators: `?&a=1` becomes
  // `a=1`.
  const queryString = typeof query === 'string' ? query.replace(/^[?&]+/, '') : encodeQuery(query);
  return queryString ? `${address}?${queryString}` : address;
}

/**
 * Drops null, undefined and empty values but keeps `0` and `false`: `{ page: 0, q: '' }` gives
 * `page=0`.
 */
const encodeQuery = (values: QueryValues) =>
  Object.entries(values)
    .flatMap(([key, value]) =>
      value === null || value === undefined || value === ''
        ? []
        : [`${encodeURIComponent(key)}=${encodeURIComponent(value)}`],
    )
    .join('&');

export const sharedConversationFileUrl = (shareToken: string, fileId: string) =>
  url(`/share/conversation/${encodeURIComponent(shareToken)}/files/${encodeURIComponent(fileId)}`);

export async function shareRequestHeaders(unlockToken?: string | null): Promise<Record<string, string>> {
  // Must come before the token is read, or the header could carry an expired one.
  await ensureValidAccessToken();
  const token = session.getAccessToken();
  return { ...(token && { Authorization: `Bearer ${token}` }), ...unlockHeader(unlockToken) };
}

/** Shares can be viewed without an account. */
export async function shareViewerRequest(
  path: string,
  options: RequestOptions = {},
  unlockToken?: string | null,
): Promise<unknown> {
  // A refresh token alone still counts as signed in, so such a request isn't forced to be
  // anonymous.
  const isSignedOut = !session.getAccessToken() && !session.getRefreshToken();
  try {
    return await request(path, {
      ...options,
      anonymous: options.anonymous || isSignedOut,
      headers: { ...options.headers, ...unlockHeader(unlockToken) },
    });
  } catch (error) {
    throw withShareError(error);
  }
}
