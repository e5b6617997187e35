/*
 * Builds the address of a voice sample. For a clone it includes the access token as it is at the
 * time of the call, so the token must be renewed before and not after. Without a token the plain
 * address is returned.
 */
import { withToken } from '@/api/addresses/mediaAddresses';
import { apiRoot } from '@/api/origins/apiOrigins';
import { withQuery } from '@/api/request/callPaths';
import { session } from '@/api/session/session';
import type { UiLanguage } from '@/i18n/languages';
import { voiceCallLang } from '../voiceLanguage';
import { isCloneVoice } from './voiceList';

export function voiceSampleUrl(voice: string, language: UiLanguage): string {
  const address = apiRoot() + withQuery('/voice-call/sample', { voice, lang: voiceCallLang(language) });
  const token = isCloneVoice(voice) ? session.getAccessToken() : null;
  return token ? withToken(address, token) : address;
}
