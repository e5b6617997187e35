import { StyleSheet, View } from 'react-native';
import { useMoreThreadsFailed, useThreadsLoadingMore } from '@/conversations/threads/threadsWindow';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type ListReading = {
  /** No thread is known yet. */
  first: boolean;
  /** Nor could the list be read. */
  failed: boolean;
  hasMore: boolean;
  retry: () => void;
};

type ListEndProps = ListReading & { loadMore: () => void };

/** Below the threads: whether there are others, and whether they are on their way. */
export function ListEnd({ first, failed, hasMore, retry, loadMore }: ListEndProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const loadingMore = useThreadsLoadingMore();
  const moreFailed = useMoreThreadsFailed() && hasMore;
  if (failed || moreFailed) {
    return (
      <View accessibilityRole="alert" style={[styles.end, styles.failed]}>
        <Text style={[font.label, { color: colors.textDim }]}>{t('common.loadFailed')}</Text>
        <PillButton small label={t('common.retry')} onPress={failed ? retry : loadMore} />
      </View>
    );
  }
  if (!first && !hasMore) return null;
  return <View style={styles.end}>{(first || loadingMore) && <Spinner />}</View>;
}

const styles = StyleSheet.create({
  // Always as high: a list that changes its size at its end asks for more.
  end: { height: 44, alignItems: 'center', justifyContent: 'center' },
  failed: { flexDirection: 'row', gap: 12 },
});
