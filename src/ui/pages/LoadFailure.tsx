import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type LoadFailureProps = {
  text?: string;
  retryLabel?: string;
  retrying?: boolean;
  onRetry?: () => void;
};

export function LoadFailure({ text, retryLabel, retrying, onRetry }: LoadFailureProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  return (
    <View accessibilityRole="alert" style={styles.middle}>
      <Text style={[font.label, styles.text, { color: colors.textDim }]}>
        {text ?? t('common.loadFailed')}
      </Text>
      {onRetry && <PillButton label={retryLabel ?? t('common.retry')} loading={retrying} onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: space.xl, gap: space.lg },
  text: { textAlign: 'center' },
});
