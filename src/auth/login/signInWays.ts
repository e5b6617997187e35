import type { ClientRegion } from '@/api/endpoints/account/signIn';
import type { CodeWay } from '@/auth/rememberedSignIn';
import { DEFAULT_CC, DIAL_CODES, type DialRow } from '../phone/callingCodes';
import { closedDialsOf, findDial, findPickable, pickableDials } from '../phone/phoneNumbers';

/** What is found out while the page opens, in any order. */
export type Findings = {
  deviceRegion: string;
  /** The server's answer; null before and when it can't be reached. */
  region: ClientRegion | null;
  /** How the user signed in last time. */
  lastWay: CodeWay | null;
  googleUsable: boolean;
  googleReachable: boolean;
  weChat: boolean;
};

/** The user's own choices, which override the findings even if those arrive later. */
export type Choices = { way: CodeWay | null; region: string | null };

export type SignInWays = {
  way: CodeWay;
  region: DialRow;
  regions: readonly DialRow[];
  closedDials: readonly string[];
  /** Calling codes to which no text message can be sent. */
  silentDials: readonly string[];
  google: boolean;
  weChat: boolean;
};

/** "" when the server can't tell the country. */
const networkCountry = (region: ClientRegion | null) => region?.network_country?.toUpperCase() ?? '';

/**
 * In mainland China, or when the country is unknown, Google may be blocked, so a request has to show whether
 * it can be reached.
 */
export const googleInDoubt = (region: ClientRegion | null) => ['', 'CN'].includes(networkCountry(region));

/**
 * `refusedDials` are calling codes for which the server has refused to send a text message since the page
 * opened.
 */
export function signInWays(
  findings: Findings,
  choices: Choices,
  refusedDials: readonly string[],
): SignInWays {
  const { region: answer, deviceRegion } = findings;
  const closedDials = closedDialsOf(answer);
  const silentDials = [...(answer?.sms_unavailable_dials ?? []), ...refusedDials];

  const found = answer && (findDial(answer.country ?? '') ?? findDial(deviceRegion));
  const foundIsOpen = found && !answer.closed_dials?.includes(found.dial);
  const wanted = choices.region ?? (foundIsOpen ? found.cc : deviceRegion);
  const regions = pickableDials(closedDials);
  const region = findPickable(findDial(wanted)?.cc ?? DEFAULT_CC, closedDials) ?? regions[0] ?? DIAL_CODES[0];
  if (!region) throw new Error('No region is known');

  const foundIsSilent = !choices.region && !!found && !!answer?.sms_unavailable_dials?.includes(found.dial);
  return {
    way: choices.way ?? (findings.lastWay === 'phone' && !foundIsSilent ? 'phone' : 'email'),
    region,
    regions,
    closedDials,
    silentDials,
    google: findings.googleUsable && (!googleInDoubt(answer) || findings.googleReachable),
    weChat: findings.weChat,
  };
}
