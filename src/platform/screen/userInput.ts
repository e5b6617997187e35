/** Phones tell of touches where they fall: the page's outermost view hears them. */
export const onUserInput =
  (_listener: () => void): (() => void) =>
  () => {};
