/*
 * Chooses between sending and stopping from the chat's state: whether a reply is live, whether
 * this user may stop it, and whether text is typed. Both buttons act on the chat without waiting
 * for the result; sendWhenReady and stopping show what is under way.
 */
import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { useMayStop } from '@/chat/live/mayStop';
import { stop } from '@/chat/reply/stopReply';
import { send } from '@/chat/sending/send';
import { ComposerSendButton } from '@/composer/controls/ComposerButtons';
import { useTranslation } from '@/i18n/translation';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Sends the message, or stops the reply that is being written. */
export function SendArea() {
  const chat = useChat();
  const { t } = useTranslation();
  const isLive = chat.liveReply.use((live) => live);
  const mayStop = useMayStop(chat);
  // Spaces alone don't count as text, so they neither enable sending nor bring the send button
  // beside the stop button.
  const hasText = chat.composerText.use((text) => text.trim() !== '');
  const waits = chat.sendWhenReady.use((one) => one);
  // While a reply runs that may be stopped, an empty composer shows only the stop button, and
  // typing "Hi" adds the send button. Someone who may not stop it sees just the send button.
  if (isLive && mayStop && !hasText) return <StopButton />;
  return (
    <View style={styles.area}>
      {isLive && mayStop && <StopButton />}
      <ComposerSendButton
        accessibilityLabel={t('chat.sendA11y')}
        enabled={hasText}
        busy={waits}
        onPress={() => void send(chat)}
      />
    </View>
  );
}

function StopButton() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, ui } = useTheme();
  // Disables the button while a stop is under way, so a second press doesn't ask again.
  const stopping = chat.stopping.use((one) => one);
  return (
    <Touchable
      accessibilityLabel={t('chat.stopA11y')}
      accessibilityState={{ disabled: stopping }}
      disabled={stopping}
      hitSlop={5}
      onPress={() => void stop(chat)}
      style={[createChatLayoutStyles(colors).sendCircle, stopping && ui.btnDisabled]}
    >
      <Ionicons name="stop" size={14} color={colors.bg} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  area: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
});
