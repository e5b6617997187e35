/*
 * Draws what stands below the last row of the thread list: a failure with a retry button, a
 * spinner, an empty space or nothing. The state of the first load comes in through the props,
 * while the loading of further rows is read from the threads window.
 */
import { StyleSheet, View } from 'react-native';
import { useMoreThreadsFailed, useThreadsLoadingMore } from '@/conversations/threads/threadsWindow';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type ListLoading = {
  /** True until the first answer has arrived. */
  isFirstLoad: boolean;
  failed: boolean;
  hasMore: boolean;
  retry: () => void;
};

type ListEndProps = ListLoading & { loadMore: () => void };

export function ListEnd({ isFirstLoad, failed, hasMore, retry, loadMore }: ListEndProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const loadingMore = useThreadsLoadingMore();
  // A failure to load more counts only while there is more to load.
  const moreFailed = useMoreThreadsFailed() && hasMore;
  // Both failures look the same, but the button differs: `retry` if the list itself failed, else
  // `loadMore`. If both hold, `failed` wins.
  if (failed || moreFailed) {
    return (
      <View accessibilityRole="alert" style={[styles.end, styles.failed]}>
        <Text style={[font.label, { color: colors.textDim }]}>{t('common.loadFailed')}</Text>
        <PillButton small label={t('common.retry')} onPress={failed ? retry : loadMore} />
      </View>
    );
  }
  if (!isFirstLoad && !hasMore) return null;
  // With more to come but nothing under way, the space is empty and keeps its height.
  return <View style={styles.end}>{(isFirstLoad || loadingMore) && <Spinner />}</View>;
}

const styles = StyleSheet.create({
  // Always the same height: if the footer grew, the list would ask for more rows again.
  end: { height: 44, alignItems: 'center', justifyContent: 'center' },
  failed: { flexDirection: 'row', gap: 12 },
});
