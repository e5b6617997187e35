/*
 * Shows an error text with a retry button beside it, and nothing at all while there is no text.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';

type FailureBarProps = {
  /**
   * Null and an empty string both hide the bar, so the caller can render it at all times.
   */
  text: string | null;
  onRetry: () => void;
  style?: StyleProp<ViewStyle>;
};

export function FailureBar({ text, onRetry, style }: FailureBarProps) {
  const { t } = useTranslation();
  if (!text) return null;
  return (
    <View style={[styles.bar, style]}>
      <ErrorLine text={text} style={styles.text} />
      <PillButton small label={t('common.retry')} onPress={onRetry} />
    </View>
  );
}

/**
 * `flex: 1` gives the text the remaining width and keeps the button at the end of the row.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  text: { flex: 1, marginBottom: 0 },
});
