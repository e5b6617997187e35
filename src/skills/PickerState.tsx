import { StyleSheet, View } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { LoadFailure } from '@/ui/pages/LoadFailure';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PickerStateProps = {
  loading: boolean;
  error: boolean;
  /** Deleted on the server, so there is nothing to retry. */
  gone?: boolean;
  onRetry: () => void;
  empty?: TextKey;
};

export function PickerState({ loading, error, gone = false, onRetry, empty }: PickerStateProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const note = (text: string) => <Text style={[styles.note, { color: colors.textDim }]}>{text}</Text>;
  return (
    <View style={styles.box}>
      {gone ? (
        note(t('errors.notFound'))
      ) : loading ? (
        <LateSpinner after={200} />
      ) : error ? (
        <LoadFailure onRetry={onRetry} />
      ) : (
        empty && note(t(empty))
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { minHeight: 120, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16 },
  note: { fontSize: 14, lineHeight: 20 },
});
