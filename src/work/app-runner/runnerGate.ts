import { failureDetail } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';
import type { ShareGate } from '@/sharing/viewer/shareGate';

export type RunnerGate = ShareGate;

/** What is shown in place of an app to which the server refuses access. Null for other failures. */
export function runnerGateFor(failure: unknown): RunnerGate | null {
  switch (readFailure(failure).code) {
    case 'APP_PASSWORD_REQUIRED':
      return { kind: 'password', title: failureDetail(failure, 'title') || null };
    case 'APP_PRIVATE':
      return failureDetail(failure, 'reason') === 'users'
        ? { kind: 'noAccess' }
        : { kind: 'ownerOnly', canSignIn: false };
    default:
      return null;
  }
}
