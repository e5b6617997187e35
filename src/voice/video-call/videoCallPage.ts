import { apiRoot, intlOrigin } from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { getUiLanguage } from '@/i18n/translation';
import { parseJson } from '@/lib/parseJson';
import { parseUrl } from '@/lib/parseUrl';
import { oneOf, type Read, record, text } from '@/lib/readers';
import { encodeUriPart } from '@/lib/uriPart';
import { voiceCallLang } from '../voiceLanguage';

const PATH = '/web/video-call';

/** The parameters follow a "#", because browsers don't send that part to servers: the token stays secret. */
export function videoCallUrl(conversationId: string, avatar = ''): string {
  const parameters = {
    token: session.getAccessToken() ?? '',
    conversation_id: conversationId,
    lang: voiceCallLang(getUiLanguage()),
    api: apiRoot(),
    avatar,
  };
  const pairs = Object.entries(parameters).map(([name, value]) => `${name}=${encodeUriPart(value)}`);
  return `${intlOrigin()}${PATH}#${pairs.join('&')}`;
}

/** Other pages may not load, because they could read the token after the "#". */
export function isVideoCallPage(address: string): boolean {
  const url = parseUrl(address);
  return url !== null && url.origin === parseUrl(intlOrigin())?.origin && url.pathname === PATH;
}

const pageMessage = record({ type: oneOf('error', 'ended') }, { code: text, message: text });

export type VideoCallPageMessage = Read<typeof pageMessage>;

export const readPageMessage = (data: string): VideoCallPageMessage | undefined =>
  pageMessage(parseJson(data));

export const END_MESSAGE = JSON.stringify({ type: 'end' });
