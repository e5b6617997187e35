/** A press takes the focus as soon as the button goes down. */
export const keepsFocus = { onMouseDown: (event: { preventDefault(): void }) => event.preventDefault() };

export const keepInView = (view: unknown) => {
  if (view instanceof HTMLElement) view.scrollIntoView({ block: 'nearest' });
};
