import { AI_DATA_CONSENT_REQUIRED, ApiError, PHONE_VERIFICATION_REQUIRED } from '@/api/request/apiError';
import { requestAiDataConsent, requestPhoneVerification } from './gateRequesters';

/** To be passed before an action hands data of the user to the AI. Fails when the user says no. */
export async function requireAiDataConsentForAction(): Promise<void> {
  if (!(await requestPhoneVerification())) throw refusal(PHONE_VERIFICATION_REQUIRED);
  if (!(await requestAiDataConsent())) throw refusal(AI_DATA_CONSENT_REQUIRED);
}

/** The same as a question: whether the user agrees. */
export const agreesToAiData = (): Promise<boolean> =>
  requireAiDataConsentForAction().then(
    () => true,
    () => false,
  );

/** Looks like the refusal that the server would have given. */
const refusal = (code: string) => new ApiError(403, code, { detail: { code } });
