/** Runs inside an HTML page and shrinks it if it is wider than the screen. */
export const HTML_FIT_SCRIPT = `<script>(() => {
  const root = document.documentElement;
  const clipsOverflow = (element) => /hidden|clip/.test(getComputedStyle(element).overflowX);

  function contentWidth(width) {
    let left = 0;
    let right = width;
    const visit = (element) => {
      const box = element.getBoundingClientRect();
      const style = getComputedStyle(element);
      if (box.width >= 2 && box.height >= 2) {
        // Menus wait beside the screen until they are opened.
        if (/absolute|fixed/.test(style.position) && (box.right <= 0 || box.left >= width)) return;
        left = Math.min(left, box.left);
        right = Math.max(right, box.right);
      }
      if (element instanceof SVGElement || style.overflowX !== 'visible') return;
      for (const child of element.children) visit(child);
    };
    for (const child of document.body.children) visit(child);
    const boxesWidth = Math.ceil(right - left);
    if (clipsOverflow(root) || clipsOverflow(document.body)) return boxesWidth;
    return Math.max(boxesWidth, root.scrollWidth, document.body.scrollWidth);
  }

  function fit() {
    const width = root.clientWidth;
    if (!width) return;
    document.body.style.zoom = '';
    document.body.style.zoom = Math.min(1, width / contentWidth(width));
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
    for (const old of document.querySelectorAll('meta[name=viewport]')) old.remove();
    const viewport = Object.assign(document.createElement('meta'), {
      name: 'viewport',
      content: 'width=device-width, initial-scale=1, maximum-scale=5, user-scalable=yes',
    });
    document.head.append(viewport);
    fit();
    addEventListener('resize', fitSoon);
    document.addEventListener('load', fitSoon, true);
    if (document.fonts) document.fonts.ready.then(fitSoon);
    const observer = window.ResizeObserver && new ResizeObserver(fitSoon);
    if (observer) for (const part of [root, document.body]) observer.observe(part);
  }
  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', start);
  else start();
})()</script>`;
