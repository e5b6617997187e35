import { failureDetail } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';

/** Why an app isn't shown to this user, and what may help. */
export type RunnerGate =
  | { readonly kind: 'password'; readonly title: string | null }
  | { readonly kind: 'noAccess' }
  | { readonly kind: 'ownerOnly' };

/** Null when the app can't be opened for another reason. */
export function runnerGateFor(failure: unknown): RunnerGate | null {
  switch (readFailure(failure).code) {
    case 'APP_PASSWORD_REQUIRED':
      return { kind: 'password', title: failureDetail(failure, 'title') || null };
    case 'APP_PRIVATE':
      return { kind: failureDetail(failure, 'reason') === 'users' ? 'noAccess' : 'ownerOnly' };
    default:
      return null;
  }
}
