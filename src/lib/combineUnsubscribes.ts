export const combineUnsubscribes =
  (...stops: readonly ((() => void) | undefined)[]) =>
  () => {
    for (const stop of stops) stop?.();
  };
