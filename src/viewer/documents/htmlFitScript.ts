import { SHRUNK_BY } from '@/platform/pages/questionBox';

/** No screen is wider: a page that is was made to be scrolled. */
const WIDEST = 2560;

/** Some pages grow with their frame, and are always wider. */
const MOST_TRIES = 4;

/** Such a page is shrunk itself, unless somebody may draw on it: touches move a little. Below that, it is scrolled. */
const LEAST_ZOOM = 0.75;

const LOADS_WITHIN_MS = 3000;

/**
 * For the page around: gives the frame the width that its page needs, and shrinks it to the screen. So all is in there as
 * on a wide screen: a page that is shrunk itself looks for touches in the wrong place.
 */
export const SHRINK_FRAME = `{
  let screen = 0;
  let needed = 0;
  const shrink = () => {
    const times = Math.max(1, needed / screen);
    const { style } = document.querySelector('iframe');
    style.width = times > 1 ? needed + 'px' : '100%';
    style.height = 100 * times + '%';
    style.transformOrigin = '0 0';
    style.transform = times > 1 ? 'scale(' + 1 / times + ')' : '';
    frames[0].postMessage({ screen, shrunkBy: times }, '*');
  };
  const begin = () => {
    screen = document.documentElement.clientWidth;
    needed = 0;
    shrink();
  };
  // The frame's: its page may begin anew.
  document.addEventListener('load', begin, true);
  // On a phone that was turned, the page may need another width.
  addEventListener('resize', () => {
    if (document.documentElement.clientWidth !== screen) begin();
  });
  addEventListener('message', ({ source, data }) => {
    if (source !== frames[0] || !data || typeof data.needsWidth !== 'number') return;
    if (!screen) begin();
    needed = Math.min(data.needsWidth, ${WIDEST});
    shrink();
  });
}`;

/** Finds out how much width a page needs when it is wider than the screen. Runs inside the page. */
export const HTML_FIT_SCRIPT = `<script>(() => {
  const root = document.documentElement;
  const around = parent;

  const hides = (element) => /hidden|clip/.test(getComputedStyle(element).overflowX);

  function contentWidth(width) {
    const span = { left: 0, right: width };
    const visit = (element) => {
      const box = element.getBoundingClientRect();
      const style = getComputedStyle(element);
      if (box.width >= 2 && box.height >= 2) {
        // Menus wait beside the screen until they are called.
        const isParked = /absolute|fixed/.test(style.position) && (box.right <= 0 || box.left >= width);
        if (isParked) return;
        span.left = Math.min(span.left, box.left);
        span.right = Math.max(span.right, box.right);
      }
      if (element instanceof SVGElement || style.overflowX !== 'visible') return;
      for (const child of element.children) visit(child);
    };
    for (const child of document.body.children) visit(child);
    const ofBoxes = Math.ceil(span.right - span.left);
    if (hides(root) || hides(document.body)) return ofBoxes;
    return Math.max(ofBoxes, root.scrollWidth, document.body.scrollWidth);
  }

  // Asked without changing the width, which the page would notice: the widths that it names move instead.
  const holdsAt = (media, width) => {
    const moved = (length, unit) =>
      Math.max(0, parseFloat(length) * (unit === 'px' ? 1 : 16) + innerWidth - width) + 'px';
    const moveWidths = (part) =>
      /device|height/.test(part) ? part : part.replace(/[0-9.]+(px|r?em)/g, moved);
    return matchMedia(media.replace(/[^()]+/g, moveWidths)).matches;
  };
  const changes = ({ media, cssRules, styleSheet }, from, to) =>
    (media && holdsAt(media.mediaText, from) !== holdsAt(media.mediaText, to)) ||
    [...(cssRules || [])].some((rule) => changes(rule, from, to)) ||
    (styleSheet && changes(styleSheet, from, to));
  const asksForWidth = (from, to) => {
    try {
      return [...document.styleSheets].some((sheet) => changes(sheet, from, to));
    } catch {
      // Those of other sites can't be read.
      return true;
    }
  };

  let screen = 0;
  let keepsWidth = false;
  let tries = ${MOST_TRIES};
  // What somebody has opened may need more again.
  addEventListener('pointerdown', () => { tries = tries && ${MOST_TRIES}; }, true);

  function fit() {
    const width = root.clientWidth;
    if (!width || !document.body) return;
    document.body.style.zoom = '';
    const needed = contentWidth(width);
    // Sizes are rounded.
    if (needed <= width + 1) return;
    const frameWidth = needed + innerWidth - width;
    // A page for phones would lose its layout: what sticks out is scrolled.
    keepsWidth = keepsWidth || asksForWidth(screen || innerWidth, frameWidth);
    if (keepsWidth) {
      if (innerWidth > screen) around.postMessage({ needsWidth: 0 }, '*');
      return;
    }
    if (!tries) {
      const zoom = width / needed;
      if (zoom >= ${LEAST_ZOOM} && !document.querySelector('canvas')) document.body.style.zoom = String(zoom);
      return;
    }
    tries = needed > ${WIDEST} ? 0 : tries - 1;
    around.postMessage({ needsWidth: tries && frameWidth }, '*');
  }

  let frame = 0;
  const fitSoon = () => {
    frame = frame || requestAnimationFrame(() => {
      frame = 0;
      fit();
    });
  };

  let isThere = false;
  addEventListener('message', ({ source, data }) => {
    if (source !== around || !data || !data.shrunkBy) return;
    root.style.setProperty('${SHRUNK_BY}', data.shrunkBy);
    if (data.screen === screen) return;
    screen = data.screen;
    keepsWidth = false;
    tries = ${MOST_TRIES};
    if (isThere) fitSoon();
  });
  const observer = window.ResizeObserver && new ResizeObserver(fitSoon);
  const start = () => {
    isThere = true;
    fitSoon();
    addEventListener('resize', fitSoon);
    document.addEventListener('load', fitSoon, true);
    document.fonts?.ready.then(fitSoon);
    if (observer) for (const part of [root, document.body]) observer.observe(part);
  };
  // Before that, pictures and what scripts have yet to lay out may be wide for a moment. A picture may never come.
  addEventListener('load', start);
  document.addEventListener('DOMContentLoaded', () => setTimeout(start, ${LOADS_WITHIN_MS}));
})()</script>`;
