import { useTranslation } from '@/i18n/translation';
import { SettingsFeedback } from './SettingsFeedback';

type QueryFeedbackProps = {
  query: { isPending: boolean; isError: boolean; isFetching: boolean; refetch: () => unknown };
  failed?: string;
};

/** Whether what a page shows is on its way, or could not be read. */
export function QueryFeedback({ query, failed }: QueryFeedbackProps) {
  const { t } = useTranslation();
  return (
    <SettingsFeedback
      loading={query.isPending}
      error={query.isError ? (failed ?? t('common.loadFailed')) : undefined}
      onRetry={() => void query.refetch()}
      retrying={query.isFetching}
    />
  );
}
