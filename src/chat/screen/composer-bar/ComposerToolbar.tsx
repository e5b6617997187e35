/*
 * Lays out the controls of the message composer in a row: attachments, the model picker, the
 * microphone and the send area. It reads the shared chat object and hands it on to the actions, so
 * the buttons here keep no state of their own. The model picker is left out in chats with bots. A
 * flexible gap divides the row, with the microphone and SendArea after it.
 */
import { StyleSheet, View } from 'react-native';
import { openAddSheet } from '@/chat/draft/attachmentActions';
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { useProcessing } from '@/chat/state/processingFiles';
import { DICTATION_COPY } from '@/chat/voice/dictationCopy';
import { beginVoiceTake } from '@/chat/voice/voiceTake';
import { ComposerAddButton, ComposerMicButton } from '@/composer/controls/ComposerButtons';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { keepFocusWithMouseProps } from '@/ui/controls/menuFocus';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { primeVoiceCapture } from '@/voice/capture/prepareCapture';
import { ChatModelPicker } from './ChatModelPicker';
import { SendArea } from './SendArea';

export function ComposerToolbar() {
  const chat = useChat();
  const { t } = useTranslation();
  const copy = useCopy(DICTATION_COPY);
  const { colors } = useTheme();
  const isWithBots = chat.record.use(isBotChat);
  const isRetaking = chat.retakeBusy.use();
  // The hook stands left of `||` on purpose: React needs it called on every render, and behind a
  // true `isRetaking` it would be skipped.
  const isMicDisabled = useProcessing(chat) || isRetaking;
  // Voice capture is primed when the finger goes down, so it gets a head start on beginVoiceTake,
  // which waits for the completed press.
  return (
    <View {...keepFocusWithMouseProps} style={createChatLayoutStyles(colors).assistantComposerToolbar}>
      <ComposerAddButton
        accessibilityLabel={t('chat.addAttachmentA11y')}
        onPress={() => openAddSheet(chat)}
      />
      {!isWithBots && <ChatModelPicker />}
      <View style={styles.gap} />
      <ComposerMicButton
        accessibilityLabel={copy.input}
        disabled={isMicDisabled}
        onPressIn={primeVoiceCapture}
        onPress={() => beginVoiceTake(chat)}
      />
      <SendArea />
    </View>
  );
}

const styles = StyleSheet.create({ gap: { flex: 1 } });
