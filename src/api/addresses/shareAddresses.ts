import { url } from '@/api/origins/apiAddress';
import { withShareError } from '@/api/request/apiError';
import { type RequestOptions, request } from '@/api/request/request';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';

export const SHARE_UNLOCK_HEADER = 'X-Share-Unlock';

const unlocking = (unlock: string | null | undefined): Record<string, string> =>
  unlock ? { [SHARE_UNLOCK_HEADER]: unlock } : {};

type QueryValues = Readonly<Record<string, string | number | boolean | null | undefined>>;

export function sharedFileUrl(
  shareToken: string,
  path: 'preview' | 'download',
  query: string | QueryValues = '',
) {
  const address = url(`/knowledge-base/shared/${encodeURIComponent(shareToken)}/${path}`);
  const members = typeof query === 'string' ? query.replace(/^[?&]+/, '') : queryOf(query);
  return members ? `${address}?${members}` : address;
}

const queryOf = (values: QueryValues) =>
  Object.entries(values)
    .flatMap(([key, value]) =>
      value === null || value === undefined || value === ''
        ? []
        : [`${encodeURIComponent(key)}=${encodeURIComponent(value)}`],
    )
    .join('&');

export const sharedConversationFileUrl = (shareToken: string, fileId: string) =>
  url(`/share/conversation/${encodeURIComponent(shareToken)}/files/${encodeURIComponent(fileId)}`);

export async function shareRequestHeaders(unlock?: string | null): Promise<Record<string, string>> {
  await ensureValidAccessToken();
  const token = session.getAccessToken();
  return { ...(token && { Authorization: `Bearer ${token}` }), ...unlocking(unlock) };
}

export async function shareViewerRequest(
  path: string,
  options: RequestOptions = {},
  unlock?: string | null,
): Promise<unknown> {
  const signedOut = !session.getAccessToken() && !session.getRefreshToken();
  try {
    return await request(path, {
      ...options,
      anonymous: options.anonymous || signedOut,
      headers: { ...options.headers, ...unlocking(unlock) },
    });
  } catch (error) {
    throw withShareError(error);
  }
}
