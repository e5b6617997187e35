import { apiRoot, intlOrigin } from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { getUiLanguage } from '@/i18n/translation';
import { parseJson } from '@/lib/parseJson';
import { parseUrl } from '@/lib/parseUrl';
import { oneOf, type Read, record, text } from '@/lib/readers';
import { uriPart } from '@/lib/uriPart';
import { voiceCallLang } from '../voiceLanguage';

const PATH = '/web/video-call';

/** All that the page is told stands behind the "#": no server gets to see the token. */
export function videoCallUrl(conversationId: string, avatar = ''): string {
  const told = {
    token: session.getAccessToken() ?? '',
    conversation_id: conversationId,
    lang: voiceCallLang(getUiLanguage()),
    api: apiRoot(),
    avatar,
  };
  const pairs = Object.entries(told).map(([name, value]) => `${name}=${uriPart(value)}`);
  return `${intlOrigin()}${PATH}#${pairs.join('&')}`;
}

/** Nothing else may open in its place: what stands behind the "#" would go along. */
export function isVideoCallPage(address: string): boolean {
  const place = parseUrl(address);
  return place !== null && place.origin === parseUrl(intlOrigin())?.origin && place.pathname === PATH;
}

const pageMessage = record({ type: oneOf('error', 'ended') }, { code: text, message: text });

export type VideoCallPageMessage = Read<typeof pageMessage>;

export const readPageMessage = (data: string): VideoCallPageMessage | undefined =>
  pageMessage(parseJson(data));

/** The user wants to leave: the page ends the call, and says so. */
export const END_MESSAGE = JSON.stringify({ type: 'end' });
