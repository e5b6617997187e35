type Reading = { readonly isError: boolean; readonly isPending: boolean; readonly isPaused: boolean };

/** A read counts as failed if it is paused for lack of a network and there is no older data. */
export const isUnreadable = ({ isError, isPending, isPaused }: Reading): boolean =>
  isError || (isPending && isPaused);

export const isAwaited = (reading: Reading): boolean => reading.isPending && !isUnreadable(reading);
