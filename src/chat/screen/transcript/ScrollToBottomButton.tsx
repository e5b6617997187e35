import { StyleSheet } from 'react-native';
import { scrollToBottom } from '@/chat/scrolling/rowPin';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useContentWidth } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function ScrollToBottomButton() {
  const chat = useChat();
  const isShown = chat.showScrollButton.use();
  const isEditing = chat.editTarget.use((target) => target !== null);
  return isShown && !isEditing && <ToNewestButton onPress={() => scrollToBottom(chat)} />;
}

export function ToNewestButton({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const sideMargin = Math.max(0, (useContentWidth() - READING_WIDTH) / 2);
  return (
    <Touchable
      accessibilityLabel={t('chat.scrollToBottomA11y')}
      hitSlop={8}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        {
          right: sideMargin + space.lg,
          backgroundColor: colors.surfaceHi,
          borderColor: colors.border,
          opacity: pressed ? 0.6 : 1,
        },
      ]}
    >
      <Ionicons name="arrow-down" size={20} color={colors.text} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    bottom: space.lg,
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    borderWidth: StyleSheet.hairlineWidth,
  },
});
