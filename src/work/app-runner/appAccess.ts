import { failureDetail } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';
import type { ShareGate } from '@/sharing/viewer/shareGate';

/** Why an app isn't shown to this user, and what may help. */
export type RunnerGate = ShareGate;

/** Null when the app can't be opened for another reason. */
export function runnerGateFor(failure: unknown): RunnerGate | null {
  switch (readFailure(failure).code) {
    case 'APP_PASSWORD_REQUIRED':
      return { kind: 'password', title: failureDetail(failure, 'title') || null };
    case 'APP_PRIVATE':
      return failureDetail(failure, 'reason') === 'users'
        ? { kind: 'noAccess' }
        : { kind: 'ownerOnly', signIn: false };
    default:
      return null;
  }
}
