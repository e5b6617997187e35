type Reading = { readonly isError: boolean; readonly isPending: boolean; readonly isPaused: boolean };

/** A query that is paused without a network and has no older data counts as failed. */
export const hasLoadFailed = ({ isError, isPending, isPaused }: Reading): boolean =>
  isError || (isPending && isPaused);

export const isStillLoading = (reading: Reading): boolean => reading.isPending && !hasLoadFailed(reading);
