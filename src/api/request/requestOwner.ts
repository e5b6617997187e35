import { session } from '@/api/session/session';
import { ApiError } from './apiError';

/**
 * Fails if the request was aborted or another account is signed in. Undefined skips the account check; null
 * and "" always fail.
 */
export function assertRequestOwner(ownerId: string | null | undefined, signal?: AbortSignal | null) {
  if (signal?.aborted) throw new ApiError(0, 'Request cancelled');
  if (ownerId !== undefined && (!ownerId || ownerId !== session.getUserId())) throw sessionChanged();
}

export const sessionChanged = () => new ApiError(401, 'Session changed');
