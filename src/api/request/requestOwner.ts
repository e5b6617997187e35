import { session } from '@/api/session/session';
import { ApiError } from './apiError';

/**
 * Fails if the request was aborted or if another account is signed in. An `ownerId` of null or "" always
 * fails; only undefined skips the check.
 */
export function assertRequestOwner(ownerId: string | null | undefined, signal?: AbortSignal | null) {
  if (signal?.aborted) throw new ApiError(0, 'Request cancelled');
  if (ownerId !== undefined && (!ownerId || ownerId !== session.getUserId())) throw sessionChanged();
}

export const sessionChanged = () => new ApiError(401, 'Session changed');
