/*
 * Lays out the button for attachments, the model picker and the send area in one row. The chat
 * from context decides what appears: its record hides the picker among bots, and the button opens
 * the sheet for that chat.
 */
import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { isBotChat } from '@/chat/conversation/conversationKind';
import { ChatModelPicker } from '@/chat/model-choice/ChatModelPicker';
import { ComposerAddButton } from '@/composer/controls/ComposerButtons';
import { useTranslation } from '@/i18n/translation';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { openAddSheet } from './attachmentActions';
import { SendArea } from './SendArea';

/** What goes along with the message on the left, the ways to send it on the right. */
export function ComposerToolbar() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const amongBots = chat.record.use(isBotChat);
  return (
    <View style={createChatLayoutStyles(colors).assistantComposerToolbar}>
      <ComposerAddButton
        accessibilityLabel={t('chat.addAttachmentA11y')}
        onPress={() => openAddSheet(chat)}
      />
      {!amongBots && <ChatModelPicker />}
      <View style={styles.gap} />
      <SendArea />
    </View>
  );
}

/**
 * Takes up the free width, so the send area stays at the right edge even when the model picker is
 * absent.
 */
const styles = StyleSheet.create({ gap: { flex: 1 } });
