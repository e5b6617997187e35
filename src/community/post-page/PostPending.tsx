import type { UseQueryResult } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import type { CommunityPostDetail } from '@/api/endpoints/people/community';
import { isNotFound } from '@/api/request/apiError';
import { EmptyNote } from '@/community/EmptyNote';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useTranslation } from '@/i18n/translation';
import { isUnreadable } from '@/lib/readings';
import { Spinner } from '@/ui/controls/Spinner';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';

/** In the place of a post that isn't there: on its way, gone, or unreachable. */
export function PostPending({ page }: { page: UseQueryResult<CommunityPostDetail> }) {
  const { t } = useTranslation();
  const { errGone } = useCommunityStrings();
  if (isNotFound(page.error)) return <EmptyNote text={errGone} />;
  if (!isUnreadable(page)) return <Spinner style={styles.wait} />;
  return (
    <View style={styles.failure}>
      <SettingsFeedback
        error={t('common.loadFailed')}
        retrying={page.isFetching}
        onRetry={() => void page.refetch()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  wait: { paddingVertical: 48 },
  failure: { paddingHorizontal: 16 },
});
