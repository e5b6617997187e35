import { noteFault } from '@/lib/faults';

/** Answers true when the user has granted the use of their data. Forced: ask even if it seems granted. */
export type AiDataConsentRequester = (force: boolean) => Promise<boolean>;

export type PhoneAsker = {
  /** A phone number has to be verified now. */
  owed(): boolean;
  /** Answers true when the user may go on. */
  request(force: boolean): Promise<boolean>;
};

/** A place for one screen that can ask the user. The newest one answers. */
function place<T>() {
  let held: T | null = null;
  return {
    get: () => held,
    install(next: T) {
      held = next;
      return () => {
        if (held === next) held = null;
      };
    },
  };
}

const consentRequester = place<AiDataConsentRequester>();
const phoneAsker = place<PhoneAsker>();

export const installAiDataConsentRequester = consentRequester.install;
export const installPhoneAsker = phoneAsker.install;

/** Without anybody to ask, consent is not granted. */
export async function requestAiDataConsent(force = false): Promise<boolean> {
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

/** Without anybody to ask, the user goes on: the server still refuses what needs a phone number. */
export async function requestPhoneVerification(force = false): Promise<boolean> {
  try {
    return (await phoneAsker.get()?.request(force)) ?? true;
  } catch (fault) {
    noteFault(fault);
    return true;
  }
}
