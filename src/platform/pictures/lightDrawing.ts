/** What draws other parts again, as often as it is named, is left out: masks, patterns, filters and the like. */
const LIGHT = new Set(
  (
    'svg g a switch defs title desc style path rect circle ellipse line polyline polygon text tspan ' +
    'linearGradient radialGradient stop symbol use'
  ).split(' '),
);
const LINK = 'http://www.w3.org/1999/xlink';
/** In letters of the markup that is drawn again. */
const MOST_REPEATED = 3_000_000;

/** Charts write each letter by naming its shape. What names others itself could stand for billions. */
function limitRepetition(drawing: Document) {
  let left = MOST_REPEATED;
  for (const use of drawing.querySelectorAll('use')) {
    const name = use.getAttribute('href') ?? use.getAttributeNS(LINK, 'href') ?? '';
    const shape = left > 0 ? drawing.getElementById(name.slice(1)) : null;
    if (!shape || shape.matches('use, :has(use)')) use.remove();
    else left -= shape.outerHTML.length;
  }
}

/**
 * The address of an SVG without what could keep a browser busy for hours. Its text stands in the address itself: in a tab
 * of its own, scripts of a file of ours could do what the app can.
 */
export function lightDrawing(written: string): string {
  const drawing = new DOMParser().parseFromString(written, 'image/svg+xml');
  for (const part of drawing.querySelectorAll('*')) if (!LIGHT.has(part.localName)) part.remove();
  limitRepetition(drawing);
  return `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(drawing))}`;
}
