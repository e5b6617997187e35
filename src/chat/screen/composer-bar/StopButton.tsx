/*
 * Draws the round button that stops the running reply. The chat's `stopping` flag disables and
 * dims it, so a second press can't ask again while the first is being handled.
 */
import { StyleSheet, View } from 'react-native';
import { stop } from '@/chat/replies/stopReply';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Touchable } from '@/ui/controls/Touchable';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** `isSecondary`: in grey, beside the send button. */
export function StopButton({ isSecondary = false }: { isSecondary?: boolean }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const stopping = chat.stopping.use();
  // Later styles win, so the grey background must come after the circle's own. The square changes
  // colour along with it, to stand out on either background.
  return (
    <Touchable
      accessibilityLabel={t('chat.stop')}
      accessibilityState={{ disabled: stopping }}
      disabled={stopping}
      hitSlop={5}
      onPress={() => void stop(chat)}
      style={[
        createChatLayoutStyles(colors).sendCircle,
        isSecondary && { backgroundColor: colors.surfaceAlt },
        stopping && styles.stopping,
      ]}
    >
      <View style={[styles.square, { backgroundColor: isSecondary ? colors.text : colors.bg }]} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  stopping: { opacity: 0.6 },
  square: { width: 11, height: 11, borderRadius: 2.5 },
});
