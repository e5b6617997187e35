type Reading = { readonly isError: boolean; readonly isPending: boolean; readonly isPaused: boolean };

/** A read counts as failed if it is paused for lack of a network and there is no older data. */
export const hasLoadFailed = ({ isError, isPending, isPaused }: Reading): boolean =>
  isError || (isPending && isPaused);

export const isStillLoading = (reading: Reading): boolean => reading.isPending && !hasLoadFailed(reading);
