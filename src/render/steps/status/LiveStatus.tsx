import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ElapsedTime } from '@/ui/text/ElapsedTime';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { LiveMark } from './AssistantMark';
import { ThinkingDots } from './ThinkingDots';

type LiveStatusProps = {
  label?: string;
  /** Start of the reply, in milliseconds. */
  since?: number;
  /** `label` is a line of the assistant's thoughts: it has moving dots in place of the assistant's mark. */
  thinking?: boolean;
};

/** The line below a growing reply that tells what the assistant is doing. */
export function LiveStatus({ label, since, thinking = false }: LiveStatusProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.row, !thinking && styles.mark]}>
      {thinking ? (
        <ThinkingDots />
      ) : (
        <LiveMark color={colors.text} label={label || t('chat.thinking')} size={22} />
      )}
      {label ? <ShimmerText style={styles.label}>{label}</ShimmerText> : null}
      {since !== undefined && (
        <View style={styles.time}>
          <ElapsedTime since={since} color={colors.textDim} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 6 },
  mark: { marginLeft: -4 },
  label: { fontSize: 14, lineHeight: 20 },
  time: { marginLeft: 'auto', paddingLeft: 6, flexShrink: 0 },
});
