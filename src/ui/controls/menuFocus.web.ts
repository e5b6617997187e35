/**
 * Menu items beside a text field leave the focus where it is when pressed, and scroll into sight
 * when given here.
 */
type Press = { preventDefault(): void };

/** Browsers move the focus on mousedown. */
export const keepFocusProps = { onMouseDown: (press: Press) => press.preventDefault() };

export const keepFocusWithMouseProps = {
  // On a coarse pointer the `||` stops early, so a finger's press keeps its default effect.
  onMouseDown: (press: Press) => matchMedia('(pointer: coarse)').matches || press.preventDefault(),
};

export const keepInView = (view: unknown) => {
  if (view instanceof HTMLElement) view.scrollIntoView({ block: 'nearest' });
};
