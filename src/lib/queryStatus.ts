type Reading = { readonly isError: boolean; readonly isPending: boolean; readonly isPaused: boolean };

/**
 * Offline, React Query pauses a query instead of failing. If there is no older data, the pause counts as a
 * failure.
 */
export const hasLoadFailed = ({ isError, isPending, isPaused }: Reading): boolean =>
  isError || (isPending && isPaused);

export const isStillLoading = (reading: Reading): boolean => reading.isPending && !hasLoadFailed(reading);
