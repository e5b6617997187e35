import { failureDetail, isGone } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';

/** Why a shared item isn't shown, or not yet. */
export type ShareGate =
  | { readonly kind: 'password'; readonly title: string | null }
  /** `canSignIn`: the user may be the owner, but isn't signed in. */
  | { readonly kind: 'ownerOnly'; readonly canSignIn: boolean }
  /** "expired": the user's session, not the link. */
  | { readonly kind: 'friendsOnly' | 'noAccess' | 'gone' | 'expired' | 'failed' };

const GATE_OF_ERROR_CODE: ReadonlyMap<string | null, ShareGate['kind']> = new Map([
  ['SHARE_PASSWORD_REQUIRED', 'password'],
  ['SHARE_LOGIN_REQUIRED', 'friendsOnly'],
  ['SHARE_FORBIDDEN', 'noAccess'],
  ['SHARE_OWNER_ONLY', 'ownerOnly'],
  ['SHARE_PRIVATE', 'ownerOnly'],
  ['SHARE_NOT_FOUND', 'gone'],
  ['AUTH_EXPIRED', 'expired'],
]);

const gateOfStatus = (status: number | null): ShareGate['kind'] => {
  if (isGone(status)) return 'gone';
  return status === 401 || status === 403 ? 'ownerOnly' : 'failed';
};

export function shareGateFor(failure: unknown, isSignedIn: boolean): ShareGate {
  const { code, status } = readFailure(failure);
  const kind = GATE_OF_ERROR_CODE.get(code) ?? gateOfStatus(status);
  if (kind === 'password') return { kind, title: failureDetail(failure, 'title') || null };
  if (kind === 'ownerOnly') return { kind, canSignIn: status === 401 || !isSignedIn };
  return { kind };
}

/** Whether the server refuses the whole share, not only one of its files. */
export const isShareGateError = (failure: unknown): boolean =>
  GATE_OF_ERROR_CODE.has(readFailure(failure).code);
