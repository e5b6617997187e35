/** On phones, the page's outermost view listens to touches instead. */
export const onUserInput =
  (_listener: () => void): (() => void) =>
  () => {};
