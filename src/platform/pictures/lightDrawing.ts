/** Each is drawn once. What may be drawn again and again, as often as another one names it, is left out. */
const LIGHT = new Set(
  (
    'svg g a switch defs title desc style path rect circle ellipse line polyline polygon text tspan ' +
    'linearGradient radialGradient stop'
  ).split(' '),
);

/**
 * The address of an SVG without what could keep a browser busy for hours. Its text stands in the address itself: in a tab
 * of its own, scripts of a file of ours could do what the app can.
 */
export function lightDrawing(written: string): string {
  const drawing = new DOMParser().parseFromString(written, 'image/svg+xml');
  for (const part of drawing.querySelectorAll('*')) if (!LIGHT.has(part.localName)) part.remove();
  return `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(drawing))}`;
}
