import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { SettingsFeedback } from './SettingsFeedback';

type QueryFeedbackProps = {
  query: {
    isPending: boolean;
    isError: boolean;
    isPaused: boolean;
    isFetching: boolean;
    refetch: () => unknown;
  };
  errorText?: string;
};

export function QueryFeedback({ query, errorText }: QueryFeedbackProps) {
  const { t } = useTranslation();
  return (
    <SettingsFeedback
      loading={query.isPending}
      error={hasLoadFailed(query) ? (errorText ?? t('common.loadFailed')) : undefined}
      onRetry={() => void query.refetch()}
      retrying={query.isFetching}
    />
  );
}
