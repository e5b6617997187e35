import { AI_DATA_CONSENT_REQUIRED, ApiError, PHONE_VERIFICATION_REQUIRED } from '@/api/request/apiError';
import { requestAiDataConsent, requestPhoneVerification } from './gateRequesters';

/**
 * Await this before an action gives the user's data to the AI. Also asks for a phone number where the server wants
 * one. Fails if the user declines.
 */
export async function requireAiDataConsentForAction(): Promise<void> {
  if (!(await requestPhoneVerification())) throw refusal(PHONE_VERIFICATION_REQUIRED);
  if (!(await requestAiDataConsent())) throw refusal(AI_DATA_CONSENT_REQUIRED);
}

export const agreesToAiData = (): Promise<boolean> =>
  requireAiDataConsentForAction().then(
    () => true,
    () => false,
  );

const refusal = (code: string) => new ApiError(403, code, { detail: { code } });
