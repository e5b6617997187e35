import { failureDetail, isGone } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';

export type ShareGate =
  | { readonly kind: 'password'; readonly title: string | null }
  /** `signIn`: the user may be the owner, but isn't signed in. */
  | { readonly kind: 'ownerOnly'; readonly signIn: boolean }
  | { readonly kind: 'friendsOnly' | 'noAccess' | 'gone' | 'expired' | 'failed' };

const GATES: ReadonlyMap<string | null, ShareGate['kind']> = new Map([
  ['SHARE_PASSWORD_REQUIRED', 'password'],
  ['SHARE_LOGIN_REQUIRED', 'friendsOnly'],
  ['SHARE_FORBIDDEN', 'noAccess'],
  ['SHARE_OWNER_ONLY', 'ownerOnly'],
  ['SHARE_PRIVATE', 'ownerOnly'],
  ['SHARE_NOT_FOUND', 'gone'],
  ['AUTH_EXPIRED', 'expired'],
]);

const kindOfStatus = (status: number | null): ShareGate['kind'] => {
  if (isGone(status)) return 'gone';
  return status === 401 || status === 403 ? 'ownerOnly' : 'failed';
};

export function shareGateFor(failure: unknown, isSignedIn: boolean): ShareGate {
  const { code, status } = readFailure(failure);
  const kind = GATES.get(code) ?? kindOfStatus(status);
  if (kind === 'password') return { kind, title: failureDetail(failure, 'title') || null };
  if (kind === 'ownerOnly') return { kind, signIn: status === 401 || !isSignedIn };
  return { kind };
}

/** Whether the server refuses the whole share, not only one of its files. */
export const isShareGateError = (failure: unknown): boolean => GATES.has(readFailure(failure).code);
