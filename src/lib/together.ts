/** Makes one of several subscriptions: the function that it gives ends them all. */
export const together =
  (...stops: readonly ((() => void) | undefined)[]) =>
  () => {
    for (const stop of stops) stop?.();
  };
