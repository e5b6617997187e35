import { closePage, usePageOpen } from '@/chat/draft/composerPages';
import { useChat } from '@/chat/state/ChatContext';
import { useCallOffers } from '@/chat/voice/callOffers';
import { startCallWithVoice } from '@/chat/voice/startCall';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { VOICE_COPY } from '@/voice/call/voiceCopy';
import { VoicePickerSheet } from '@/voice/picker/VoicePickerSheet';
import { useVoiceCallVoices } from '@/voice/voices/voiceListQuery';

export function CallVoicePicker() {
  const chat = useChat();
  const language = useUiLanguage();
  const { startCall } = useCopy(VOICE_COPY);
  const offers = useCallOffers();
  const voices = useVoiceCallVoices(chat.user.id, language, offers.voice);
  const close = () => closePage(chat, 'voice');
  return (
    <VoicePickerSheet
      visible={usePageOpen(chat, 'voice')}
      data={voices.data}
      confirmLabel={startCall}
      onClose={close}
      onConfirm={(voice) => {
        close();
        startCallWithVoice(chat, offers, voice);
      }}
    />
  );
}
