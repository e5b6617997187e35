import { readFailure } from '@/lib/failure';
import { isRecord } from '@/lib/isRecord';

/** Why an app isn't shown to this user, and what may help. */
export type RunnerGate =
  | { readonly kind: 'password'; readonly title: string | null }
  | { readonly kind: 'noAccess' }
  | { readonly kind: 'ownerOnly' };

function detailText(failure: unknown, name: string): string {
  const body = isRecord(failure) ? failure.responseBody : null;
  const detail = isRecord(body) ? body.detail : null;
  const value = isRecord(detail) ? detail[name] : null;
  return typeof value === 'string' ? value.trim() : '';
}

/** Null when the app can't be opened for another reason. */
export function runnerGateFor(failure: unknown): RunnerGate | null {
  switch (readFailure(failure).code) {
    case 'APP_PASSWORD_REQUIRED':
      return { kind: 'password', title: detailText(failure, 'title') || null };
    case 'APP_PRIVATE':
      return { kind: detailText(failure, 'reason') === 'users' ? 'noAccess' : 'ownerOnly' };
    default:
      return null;
  }
}
