/*
 * Shows the recording bar for as long as a voice take is under way, driven by the phase and sound
 * levels kept on the chat. A take can end as text for the composer, be sent at once, or be
 * cancelled.
 */
import { useChat } from '@/chat/state/ChatContext';
import { DICTATION_COPY } from '@/chat/voice/dictationCopy';
import { cancelVoiceTake, finishTake } from '@/chat/voice/voiceTake';
import { ComposerDictationBar } from '@/composer/controls/ComposerDictationBar';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useBackCloses } from '@/platform/screen/layers';

export function Dictation() {
  const chat = useChat();
  const { t } = useTranslation();
  const copy = useCopy(DICTATION_COPY);
  const phase = chat.takePhase.use();
  const levels = chat.takeLevels.use();
  const stop = () => {
    // Ends the take as text, then focuses the input so that the user can go on typing.
    finishTake(chat, 'text');
    chat.composerInput?.focus();
  };
  // Transcribing doesn't count as open: the bar stays, but the screen may sleep and back no longer
  // stops the take.
  const isOpen = phase === 'starting' || phase === 'recording';
  useKeepAwakeWhile(isOpen);
  useBackCloses(isOpen, stop);
  if (phase === 'idle') return null;
  return (
    <ComposerDictationBar
      phase={phase}
      levels={levels}
      onCancel={() => cancelVoiceTake(chat)}
      onStop={stop}
      onSend={() => finishTake(chat, 'send')}
      stopDisabled={phase === 'transcribing'}
      labels={{
        cancel: t('common.cancel'),
        transcribing: copy.transcribing,
        stop: t('chat.stopRecording'),
        send: t('chat.sendA11y'),
      }}
    />
  );
}
