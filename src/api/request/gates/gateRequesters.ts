import { noteFault } from '@/lib/faults';

// The server accepts some requests only from users who have verified a phone number or agreed to share data
// with AI services. If it refuses, `request` asks the user through these functions and sends the request
// again.

/** `force` asks even if the app believes that the user has consented. */
type AiDataConsentRequester = (force: boolean) => Promise<boolean>;

export type PhoneAsker = {
  /** Whether the user still has to verify a phone number. */
  owed(): boolean;
  /** Returns whether a phone number is verified. */
  request(force: boolean): Promise<boolean>;
};

function requesterSlot<T>() {
  let installed: T | null = null;
  return {
    get: () => installed,
    install(next: T) {
      installed = next;
      return () => {
        if (installed === next) installed = null;
      };
    },
  };
}

const consentRequester = requesterSlot<AiDataConsentRequester>();
const phoneAsker = requesterSlot<PhoneAsker>();

export const installAiDataConsentRequester = consentRequester.install;
export const installPhoneAsker = phoneAsker.install;

export async function requestAiDataConsent({ force = false } = {}): Promise<boolean> {
  try {
    return (await consentRequester.get()?.(force)) ?? false;
  } catch (fault) {
    noteFault(fault);
    return false;
  }
}

export function phoneOwed(): boolean {
  try {
    return phoneAsker.get()?.owed() ?? false;
  } catch (fault) {
    noteFault(fault);
    return false;
  }
}

/** True if no screen can ask the user, because the server checks the phone number as well. */
export async function requestPhoneVerification({ force = false } = {}): Promise<boolean> {
  try {
    return (await phoneAsker.get()?.request(force)) ?? true;
  } catch (fault) {
    noteFault(fault);
    return true;
  }
}
