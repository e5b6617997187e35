/*
 * Draws a thin progress bar with a caption from the single number in `chat.processingFiles`. Null
 * hides it.
 */
import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** The progress of files that are uploaded after their message was sent. */
export function UploadBar() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const column = useColumn(READING_WIDTH);
  const progress = chat.processingFiles.use();
  // Compared with null itself, since 0 is a real value that must still show the bar.
  if (progress === null) return null;
  // Only values between 0 and 100 count as a percentage: 45 fills 45% and is named in the caption.
  // At 0 or 100 the bar is full and the caption speaks of processing instead.
  const hasPercentage = progress > 0 && progress < 100;
  return (
    <View style={[styles.bar, column]}>
      <View style={[styles.track, { backgroundColor: colors.surfaceAlt }]}>
        <View
          style={[
            styles.fill,
            { backgroundColor: colors.accent, width: `${hasPercentage ? progress : 100}%` },
          ]}
        />
      </View>
      <Text accessibilityLiveRegion="polite" style={[styles.caption, { color: colors.textDim }]}>
        {hasPercentage ? t('chat.uploadingProgress', { progress }) : t('chat.processingFiles')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: space.xs, paddingHorizontal: space.lg, paddingTop: space.sm },
  track: { height: 3, borderRadius: 1.5, overflow: 'hidden' },
  fill: { height: '100%' },
  caption: { fontSize: 12, lineHeight: 16 },
});
