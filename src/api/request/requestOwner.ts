import { session } from '@/api/session/session';
import { ApiError } from './apiError';

/**
 * Fails when the call was cancelled or its account is no longer the signed-in one.
 * An owner that is given but empty is nobody's: only a missing one goes unchecked.
 */
export function assertRequestOwner(ownerId: string | null | undefined, signal?: AbortSignal | null) {
  if (signal?.aborted) throw new ApiError(0, 'Request cancelled');
  if (ownerId !== undefined && (!ownerId || ownerId !== session.getUserId())) throw sessionChanged();
}

export const sessionChanged = () => new ApiError(401, 'Session changed');
