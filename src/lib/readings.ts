type Reading = { readonly isError: boolean; readonly isPending: boolean; readonly isPaused: boolean };

/** Without a network nothing is asked, and nothing fails; then what was read before will do. */
export const isUnreadable = ({ isError, isPending, isPaused }: Reading): boolean =>
  isError || (isPending && isPaused);

export const isAwaited = (reading: Reading): boolean => reading.isPending && !isUnreadable(reading);
