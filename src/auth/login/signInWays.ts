import type { ClientRegion } from '@/api/endpoints/account/signIn';
import type { CodeWay } from '@/auth/rememberedSignIn';
import { DEFAULT_CC, DIAL_CODES, type DialRow } from '../phone/callingCodes';
import { closedDialsOf, findDial, findPickable, pickableDials } from '../phone/phoneNumbers';

/** Results of checks that run while the page opens; each arrives at its own time. */
export type Findings = {
  deviceRegion: string;
  region: ClientRegion | null;
  lastWay: CodeWay | null;
  googleUsable: boolean;
  googleReachable: boolean;
  weChat: boolean;
};

/** The user's choices override the findings, even those that arrive later. */
export type Choices = { way: CodeWay | null; region: string | null };

export type SignInWays = {
  way: CodeWay;
  region: DialRow;
  regions: readonly DialRow[];
  closedDials: readonly string[];
  /** Calling codes to which no text message can be sent. */
  smsUnavailableDials: readonly string[];
  google: boolean;
  weChat: boolean;
};

const networkCountry = (region: ClientRegion | null) => region?.network_country?.toUpperCase() ?? '';

/** Google may be blocked in mainland China. There, and in unknown countries, a test request decides. */
export const googleInDoubt = (region: ClientRegion | null) => ['', 'CN'].includes(networkCountry(region));

/** `refusedDials`: calling codes to which the server has refused to send text messages since the page opened. */
export function signInWays(
  findings: Findings,
  choices: Choices,
  refusedDials: readonly string[],
): SignInWays {
  const { region: answer, deviceRegion } = findings;
  const closedDials = closedDialsOf(answer);
  const smsUnavailableDials = [...(answer?.sms_unavailable_dials ?? []), ...refusedDials];

  const found = answer && (findDial(answer.country ?? '') ?? findDial(deviceRegion));
  const foundIsOpen = found && !answer.closed_dials?.includes(found.dial);
  const wanted = choices.region ?? (foundIsOpen ? found.cc : deviceRegion);
  const regions = pickableDials(closedDials);
  const region = findPickable(findDial(wanted)?.cc ?? DEFAULT_CC, closedDials) ?? regions[0] ?? DIAL_CODES[0];
  if (!region) throw new Error('No region is known');

  const foundHasNoSms = !choices.region && !!found && !!answer?.sms_unavailable_dials?.includes(found.dial);
  return {
    way: choices.way ?? (findings.lastWay === 'phone' && !foundHasNoSms ? 'phone' : 'email'),
    region,
    regions,
    closedDials,
    smsUnavailableDials,
    google: findings.googleUsable && (!googleInDoubt(answer) || findings.googleReachable),
    weChat: findings.weChat,
  };
}
