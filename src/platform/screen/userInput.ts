/** On phones, the outermost view of the page listens to touches instead. */
export const onUserInput =
  (_listener: () => void): (() => void) =>
  () => {};
