import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';

const BUBBLE_SIDE = 18;

type BadgeProps = {
  count?: number;
  /** Gray instead of red. */
  quiet?: boolean;
};

export function UnreadBadge({ count = 0, quiet }: BadgeProps) {
  const { t } = useTranslation();
  return <CountBadge count={count} quiet={quiet} spokenText={t('messages.unreadCount', { count })} />;
}

export function CountBadge({
  count = 0,
  quiet = false,
  spokenText = String(count),
}: BadgeProps & { spokenText?: string }) {
  const { colors } = useTheme();
  const minSize = BUBBLE_SIDE * Math.max(1, useFontFactor());
  if (count <= 0) return null;
  return (
    <View
      style={[
        styles.bubble,
        { minWidth: minSize, minHeight: minSize, backgroundColor: quiet ? colors.surfaceHi : colors.danger },
      ]}
    >
      <ScreenReaderText>{spokenText}</ScreenReaderText>
      <Text aria-hidden style={[styles.figure, { color: quiet ? colors.text : colors.onDanger }]}>
        {count > 99 ? '99+' : count}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bubble: {
    flexShrink: 0,
    paddingHorizontal: 5,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  figure: { fontSize: 11, lineHeight: 14, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
