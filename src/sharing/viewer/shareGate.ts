import { failureDetail, isGone } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';

/** Why something shared isn't shown, and what may help. */
export type ShareGate =
  | { readonly kind: 'password'; readonly title: string | null }
  /** `signIn`: its owner may be the one who looks. */
  | { readonly kind: 'ownerOnly'; readonly signIn: boolean }
  /** Not for everybody; nobody says for whom. */
  | { readonly kind: 'closed' }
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

/** The server refuses the whole share, not only the one file that was asked for. */
export const isShareGateError = (failure: unknown): boolean => GATES.has(readFailure(failure).code);
