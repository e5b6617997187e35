/** Screen readers ignore text that is inserted together with its live region. */
const INSERT_AFTER_MS = 50;
/** After this time the text has been spoken and is removed, so that screen readers don't find it later. */
const REMOVE_AFTER_MS = 5000;

let region: HTMLElement | undefined;

export function announce(text: string) {
  region ??= makeRegion();
  const line = document.createElement('div');
  region.append(line);
  setTimeout(() => {
    line.textContent = text;
  }, INSERT_AFTER_MS);
  setTimeout(() => line.remove(), REMOVE_AFTER_MS);
}

function makeRegion() {
  const liveRegion = document.createElement('div');
  liveRegion.setAttribute('aria-live', 'polite');
  liveRegion.style.cssText = 'position:absolute;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)';
  document.body.append(liveRegion);
  return liveRegion;
}
