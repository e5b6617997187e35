/** Screen readers ignore text that is inserted together with its live region. */
const READY_MS = 50;
/** After this time the text has been spoken and is removed, so that screen readers don't find it later. */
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
