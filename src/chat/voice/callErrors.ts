import type { OpenChat } from '@/chat/openChat';
import { copyLang } from '@/i18n/languages';
import { getUiLanguage } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { VOICE_COPY, type VoiceCopy } from '@/voice/call/voiceCopy';
import { inOneLanguage } from '@/voice/inOneLanguage';
import { explainBlockedAccess } from '@/voice/microphonePermission';

const OWN_TEXTS: ReadonlyMap<string, keyof VoiceCopy> = new Map([
  ['mic_denied', 'micDenied'],
  ['timeout', 'timeout'],
  ['data_home_cn', 'dataHome'],
  ['closed', 'disconnected'],
  ['start_failed', 'disconnected'],
]);

function callErrorText(code: string, message: string): string {
  const copy = copyNow(VOICE_COPY);
  const own = OWN_TEXTS.get(code);
  if (own) return copy[own];
  return inOneLanguage(message, copyLang(getUiLanguage()) === 'en') || copy.disconnected;
}

export function voiceError(chat: OpenChat, code: string, message: string) {
  if (code === 'mic_blocked') return void explainBlockedAccess(copyNow(VOICE_COPY).micBlocked);
  if (code === 'credits') chat.callViewFull.set(false);
  chat.surroundings.toast.show(callErrorText(code, message), 'error');
}
