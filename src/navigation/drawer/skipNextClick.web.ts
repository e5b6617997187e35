/** A mouse that lets go after a drag would press what it took hold of. */
export function skipNextClick() {
  // Keys click, too, and are meant.
  const skip = (event: MouseEvent) => {
    if (event.detail) event.stopPropagation();
  };
  window.addEventListener('click', skip, { capture: true, once: true });
  // A finger leaves no click behind: then the next press counts.
  const count = () => window.removeEventListener('click', skip, { capture: true });
  window.addEventListener('pointerdown', count, { capture: true, once: true });
}
