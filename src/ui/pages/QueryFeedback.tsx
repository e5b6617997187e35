import { useTranslation } from '@/i18n/translation';
import { isUnreadable } from '@/lib/readings';
import { SettingsFeedback } from './SettingsFeedback';

type QueryFeedbackProps = {
  query: {
    isPending: boolean;
    isError: boolean;
    isPaused: boolean;
    isFetching: boolean;
    refetch: () => unknown;
  };
  failed?: string;
};

export function QueryFeedback({ query, failed }: QueryFeedbackProps) {
  const { t } = useTranslation();
  return (
    <SettingsFeedback
      loading={query.isPending}
      error={isUnreadable(query) ? (failed ?? t('common.loadFailed')) : undefined}
      onRetry={() => void query.refetch()}
      retrying={query.isFetching}
    />
  );
}
