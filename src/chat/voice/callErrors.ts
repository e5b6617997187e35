/*
 * Turns the error code of a call into a toast in the chat. `mic_blocked` is the exception: it
 * leads to the explanation of blocked access and shows no toast.
 */
import type { OpenChat } from '@/chat/openChat';
import { getLanguage } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { VOICE_COPY, type VoiceCopy } from '@/voice/call/voiceCopy';
import { inOneLanguage } from '@/voice/inOneLanguage';
import { explainBlockedAccess } from '@/voice/microphonePermission';

const TEXTS_BY_CODE: ReadonlyMap<string, keyof VoiceCopy> = new Map([
  ['mic_denied', 'micDenied'],
  ['timeout', 'timeout'],
  ['data_home_cn', 'dataHome'],
  ['closed', 'disconnected'],
  ['start_failed', 'disconnected'],
]);

function callErrorText(code: string, message: string): string {
  const copy = copyNow(VOICE_COPY);
  const key = TEXTS_BY_CODE.get(code);
  if (key) return copy[key];
  // A code outside the map keeps its own message, and if nothing is left of that, the text for a
  // lost connection is shown.
  return inOneLanguage(message, getLanguage()) || copy.disconnected;
}

export function voiceError(chat: OpenChat, code: string, message: string) {
  if (code === 'mic_blocked') return void explainBlockedAccess(copyNow(VOICE_COPY).micBlocked);
  if (code === 'credits') chat.callViewFull.set(false);
  chat.surroundings.toast.show(callErrorText(code, message), 'error');
}
