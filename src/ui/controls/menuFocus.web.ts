type Press = { preventDefault(): void };

/** A press takes the focus as soon as the button goes down. */
export const keepsFocus = { onMouseDown: (press: Press) => press.preventDefault() };

export const keepsFocusAtDesk = {
  onMouseDown: (press: Press) => matchMedia('(pointer: coarse)').matches || press.preventDefault(),
};

export const keepInView = (view: unknown) => {
  if (view instanceof HTMLElement) view.scrollIntoView({ block: 'nearest' });
};
