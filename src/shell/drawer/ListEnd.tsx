import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useThreadsLoadingMore } from '@/conversations/threads/threadsWindow';
import { useTranslation } from '@/i18n/translation';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type ListReading = {
  /** No thread is known yet. */
  first: boolean;
  /** Nor could the list be read. */
  failed: boolean;
  hasMore: boolean;
  retry: () => void;
};

/** Below the threads: whether there are others, and whether they are on their way. */
export function ListEnd({ first, failed, hasMore, retry }: ListReading) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const loadingMore = useThreadsLoadingMore();
  if (failed) {
    return (
      <View style={styles.failed}>
        <SettingsFeedback error={t('common.loadFailed')} onRetry={retry} />
      </View>
    );
  }
  if (!first && !hasMore) return null;
  return (
    <View style={styles.more}>
      {(first || loadingMore) && (
        <ActivityIndicator size="small" color={colors.textDim} accessibilityLabel={t('common.loading')} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  failed: { paddingHorizontal: 10 },
  more: { height: 44, alignItems: 'center', justifyContent: 'center' },
});
