/** Shrinks pages that are wider than the screen, and never enlarges any. Runs inside the page. */
export const HTML_FIT_SCRIPT = `<script>(() => {
  const root = document.documentElement;
  const CONTENT = 'width=device-width, initial-scale=1, maximum-scale=5, user-scalable=yes';

  function keepOneViewport() {
    const [first, ...others] = document.querySelectorAll('meta[name="viewport" i]');
    for (const other of others) other.remove();
    const viewport = first || document.createElement('meta');
    viewport.name = 'viewport';
    viewport.content = CONTENT;
    if (!first) document.head.append(viewport);
  }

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

  function fit() {
    const width = root.clientWidth;
    if (!width || !document.body) return;
    document.body.style.zoom = '';
    document.body.style.zoom = String(Math.min(1, width / contentWidth(width)));
  }

  let frame = 0;
  const fitSoon = () => {
    frame = frame || requestAnimationFrame(() => {
      frame = 0;
      fit();
    });
  };

  function start() {
    if (!document.body) return;
    keepOneViewport();
    fit();
    addEventListener('resize', fitSoon);
    document.addEventListener('load', fitSoon, true);
    document.fonts?.ready.then(fitSoon);
    if (!window.ResizeObserver) return;
    const observer = new ResizeObserver(fitSoon);
    observer.observe(root);
    observer.observe(document.body);
  }
  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', start);
  else start();
})()</script>`;
