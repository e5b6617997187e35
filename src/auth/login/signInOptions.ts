import type { ClientRegion } from '@/api/endpoints/account/signIn';
import type { ContactKind } from '@/auth/rememberedSignIn';
import { DEFAULT_CC, DIAL_CODES, type DialRow } from '../phone/callingCodes';
import { closedDialsOf, findDial, findPickable, pickableDials } from '../phone/phoneNumbers';

/** Results of checks that run while the page opens; each arrives at its own time. */
export type SignInFindings = {
  deviceRegion: string;
  serverRegion: ClientRegion | null;
  lastContactKind: ContactKind | null;
  googleUsable: boolean;
  googleReachable: boolean;
  weChatUsable: boolean;
};

/** The user's choices override the findings, even those that arrive later. */
export type SignInChoices = { contactKind: ContactKind | null; regionCode: string | null };

export type SignInOptions = {
  contactKind: ContactKind;
  region: DialRow;
  regions: readonly DialRow[];
  closedDials: readonly string[];
  /** Calling codes to which no text message can be sent. */
  smsUnavailableDials: readonly string[];
  offersGoogle: boolean;
  offersWeChat: boolean;
};

const networkCountry = (region: ClientRegion | null) => region?.network_country?.toUpperCase() ?? '';

/** Google may be blocked in mainland China. There, and in unknown countries, a test request decides. */
export const mustTestGoogle = (region: ClientRegion | null) => ['', 'CN'].includes(networkCountry(region));

/** `refusedDials`: calling codes to which the server has refused to send text messages since the page opened. */
export function signInOptions(
  findings: SignInFindings,
  choices: SignInChoices,
  refusedDials: readonly string[],
): SignInOptions {
  const { serverRegion, deviceRegion } = findings;
  const closedDials = closedDialsOf(serverRegion);
  const smsUnavailableDials = [...(serverRegion?.sms_unavailable_dials ?? []), ...refusedDials];

  const detected = serverRegion && (findDial(serverRegion.country ?? '') ?? findDial(deviceRegion));
  // The server may have closed the detected region. Then the device's own region is used.
  const isDetectedOpen = detected && !serverRegion.closed_dials?.includes(detected.dial);
  const wantedRegion = choices.regionCode ?? (isDetectedOpen ? detected.cc : deviceRegion);
  const regions = pickableDials(closedDials);
  const region =
    findPickable(findDial(wantedRegion)?.cc ?? DEFAULT_CC, closedDials) ?? regions[0] ?? DIAL_CODES[0];

  const isDetectedWithoutSms =
    !choices.regionCode && !!detected && !!serverRegion?.sms_unavailable_dials?.includes(detected.dial);
  return {
    contactKind:
      choices.contactKind ??
      (findings.lastContactKind === 'phone' && !isDetectedWithoutSms ? 'phone' : 'email'),
    region,
    regions,
    closedDials,
    smsUnavailableDials,
    offersGoogle: findings.googleUsable && (!mustTestGoogle(serverRegion) || findings.googleReachable),
    offersWeChat: findings.weChatUsable,
  };
}
