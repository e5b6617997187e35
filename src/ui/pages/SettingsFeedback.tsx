import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SettingsFeedbackProps = {
  error?: string;
  loading?: boolean;
  onRetry?: () => void;
  retrying?: boolean;
};

/** How a page's data is doing: on its way, failed, or nothing to say. */
export function SettingsFeedback({ error, loading, onRetry, retrying = false }: SettingsFeedbackProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  if (!error) {
    if (!loading) return null;
    return (
      <View style={styles.box}>
        <Spinner />
      </View>
    );
  }
  return (
    <View style={styles.box} accessibilityRole="alert">
      <Text style={[styles.error, { color: colors.textDim }]}>{error}</Text>
      {onRetry && (
        <Touchable
          accessibilityLabel={t('common.retry')}
          accessibilityState={{ disabled: retrying, busy: retrying }}
          disabled={retrying}
          onPress={onRetry}
          style={styles.retry}
        >
          {retrying ? (
            <Spinner />
          ) : (
            <Text style={[styles.retryLabel, { color: colors.text }]}>{t('common.retry')}</Text>
          )}
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { paddingVertical: 12, gap: 4 },
  error: { fontSize: 13, lineHeight: 19 },
  retry: { minHeight: 44, alignSelf: 'flex-start', justifyContent: 'center', paddingRight: 16 },
  retryLabel: { fontSize: 16 },
});
