import { SettingsFeedback } from './SettingsFeedback';

type QueryFeedbackProps = {
  /** What the page shows, as long as there is nothing of it yet. */
  query: { isPending: boolean; isFetching: boolean; refetch: () => unknown };
  failed: string;
};

/** In place of contents that are on their way, or can't be had. */
export const QueryFeedback = ({ query, failed }: QueryFeedbackProps) => (
  <SettingsFeedback
    loading={query.isPending}
    error={query.isPending ? undefined : failed}
    onRetry={query.refetch}
    retrying={query.isFetching}
  />
);
