/*
 * Fills the post page while there is no post to show: with a spinner, a failure that can be
 * retried, or a note that the post is gone. In the last case it also shows the comment the user
 * hadn't sent yet.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import type { CommunityPostDetail } from '@/api/endpoints/people/community';
import { isNotFound } from '@/api/request/apiError';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { Spinner } from '@/ui/controls/Spinner';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { commentDraft } from './commentDrafts';

type PostPendingProps = { page: UseQueryResult<CommunityPostDetail>; postId: string };

/**
 * The order of the checks matters. A missing post is also an error, but loading it again wouldn't
 * help, so it is handled before the general failure. The spinner also covers the time in which the
 * post is loaded but `PostPage` still waits for the drafts.
 */
export function PostPending({ page, postId }: PostPendingProps) {
  const { t } = useTranslation();
  if (isNotFound(page.error)) return <Gone postId={postId} />;
  if (!hasLoadFailed(page)) return <Spinner style={styles.wait} />;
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

/**
 * The comment field isn't on the page in this state, so the kept text is shown as selectable text
 * that the user can copy.
 */
function Gone({ postId }: { postId: string }) {
  const { font } = useTheme();
  const { errGone } = useCommunityStrings();
  const [unsent] = useKeptText(commentDraft(postId));
  return (
    <>
      <EmptyNote text={errGone} />
      {unsent && (
        <Text selectable style={[font.body, styles.unsent]}>
          {unsent}
        </Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  wait: { paddingVertical: 48 },
  failure: { paddingHorizontal: 16 },
  unsent: { paddingHorizontal: 16 },
});
