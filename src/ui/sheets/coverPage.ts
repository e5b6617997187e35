/** What lies over the page, the topmost last. */
const layers: Element[] = [];

/** Only the topmost layer takes keys and is read out. */
function settle() {
  const top = layers.at(-1);
  for (const part of document.body.children) {
    const announces = part.hasAttribute('aria-live');
    if (part instanceof HTMLElement) part.inert = top !== undefined && !part.contains(top) && !announces;
  }
}

export function coverPage(layer: Element) {
  layers.push(layer);
  settle();
}

export function uncoverPage(layer: Element) {
  const place = layers.indexOf(layer);
  if (place < 0) return;
  layers.splice(place, 1);
  settle();
}
