type QueryState = { readonly isError: boolean; readonly isPending: boolean; readonly isPaused: boolean };

/**
 * Offline, React Query pauses a query instead of failing. If there is no older data, the pause counts as a
 * failure.
 */
export const hasLoadFailed = ({ isError, isPending, isPaused }: QueryState): boolean =>
  isError || (isPending && isPaused);

export const isStillLoading = (query: QueryState): boolean => query.isPending && !hasLoadFailed(query);
