import { MOST_PIXELS, sizeOf } from './drawableSize';
import { writeLabels } from './plainLabels';
import { limitRepetition } from './repeatedParts';

/** What isn't here is left out: scripts, pages, moving parts, and effects that take long. */
const KNOWN = new Set(
  (
    'svg g a switch defs title desc style path rect circle ellipse line polyline polygon text tspan textPath image ' +
    'linearGradient radialGradient stop symbol use marker clipPath mask pattern ' +
    'filter feDropShadow feGaussianBlur feOffset feFlood feColorMatrix feBlend feComposite feMerge feMergeNode'
  ).split(' '),
);
/** A drawing in a drawing would come as it is. */
const PICTURE = /^\s*data:image\/(png|jpe?g|gif|webp|avif|bmp)[;,]/i;
const LINK = 'http://www.w3.org/1999/xlink';

async function limitPictures(drawing: Document) {
  let left = MOST_PIXELS;
  for (const picture of drawing.querySelectorAll('image')) {
    const address = picture.getAttribute('href') ?? picture.getAttributeNS(LINK, 'href') ?? '';
    const [width, height] = PICTURE.test(address)
      ? await sizeOf(await (await fetch(address)).blob())
      : [Number.POSITIVE_INFINITY, 1];
    if (width * height > left) picture.remove();
    else left -= width * height;
  }
}

/**
 * The address of an SVG without what could keep a browser busy for hours. Its text stands in the address itself: in a tab
 * of its own, scripts of a file of ours could do what the app can.
 */
export async function lightDrawing(written: string): Promise<string> {
  const drawing = new DOMParser().parseFromString(written, 'image/svg+xml');
  writeLabels(drawing);
  for (const part of drawing.querySelectorAll('*')) if (!KNOWN.has(part.localName)) part.remove();
  await limitPictures(drawing);
  limitRepetition(drawing);
  // Diagrams are made for white pages: in the dark their words would be gone.
  const { documentElement: whole } = drawing;
  if (whole instanceof SVGElement && drawing.querySelector('text')) whole.style.backgroundColor ||= '#fff';
  return `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(whole))}`;
}
