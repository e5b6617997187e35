import { useTranslation } from '@/i18n/translation';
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

/** Whether what a page shows is on its way, or could not be read. */
export function QueryFeedback({ query, failed }: QueryFeedbackProps) {
  const { t } = useTranslation();
  // Without a network nothing is asked.
  const hasFailed = query.isError || (query.isPending && query.isPaused);
  return (
    <SettingsFeedback
      loading={query.isPending}
      error={hasFailed ? (failed ?? t('common.loadFailed')) : undefined}
      onRetry={() => void query.refetch()}
      retrying={query.isFetching}
    />
  );
}
