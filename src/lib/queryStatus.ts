type Reading = { readonly isError: boolean; readonly isPending: boolean; readonly isPaused: boolean };

/** Without a network, React Query pauses instead of failing. Without older data, that counts as a failure, too. */
export const hasLoadFailed = ({ isError, isPending, isPaused }: Reading): boolean =>
  isError || (isPending && isPaused);

export const isStillLoading = (reading: Reading): boolean => reading.isPending && !hasLoadFailed(reading);
