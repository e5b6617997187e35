/** Nothing is read out of a region that has only just come. */
const READY_MS = 50;
/** Long enough to be read; a later visit is to find nothing old there. */
const READ_MS = 5000;

let region: HTMLElement | undefined;

export function announce(text: string) {
  region ??= makeRegion();
  const line = document.createElement('div');
  region.append(line);
  setTimeout(() => {
    line.textContent = text;
  }, READY_MS);
  setTimeout(() => line.remove(), READ_MS);
}

function makeRegion() {
  const made = document.createElement('div');
  made.setAttribute('aria-live', 'polite');
  made.style.cssText = 'position:absolute;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)';
  document.body.append(made);
  return made;
}
