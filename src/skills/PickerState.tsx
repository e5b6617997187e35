/*
 * Fills the place of a list that has no rows to show, with one state at a time. The first that
 * applies wins: gone, loading, failed, empty. A retry after a failure therefore shows the spinner
 * even if `error` is still set.
 */
import { StyleSheet, View } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { LoadFailure } from '@/ui/pages/LoadFailure';

type PickerStateProps = {
  loading: boolean;
  error: boolean;
  /** Deleted on the server, so there is nothing to retry. */
  isGone?: boolean;
  onRetry: () => void;
  /**
   * Without this key, the box stays blank when no other state applies.
   */
  empty?: TextKey;
};

export function PickerState({ loading, error, isGone = false, onRetry, empty }: PickerStateProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.box}>
      {isGone ? (
        <EmptyNote text={t('errors.notFound')} />
      ) : loading ? (
        <LateSpinner after={200} />
      ) : error ? (
        <LoadFailure onRetry={onRetry} />
      ) : (
        empty && <EmptyNote text={t(empty)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { minHeight: 120, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16 },
});
