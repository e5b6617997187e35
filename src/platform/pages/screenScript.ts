/** Said to a page: somebody has left the full screen. */
export const SCREEN_LEFT = 'duriv:screen-left';

/**
 * The web's own way to fill the screen, and to turn it. No page of others gets it from the browser, where nothing of ours
 * would lie above: small apps are led to what their runner gives. An element that is to fill the screen fills the page.
 */
export const SCREEN_SCRIPT = `(() => {
  const ask = (wish) => ReactNativeWebView.postMessage(JSON.stringify({ type: 'duriv:screen', ...wish }));
  const style = document.createElement('style');
  const part = '[duriv-full]:not(html):not(body)';
  // A popover has a frame and colours of the browser's. Any rule of the page wins over what takes them away.
  style.textContent = \`:where(\${part}:not([popover])) { background: #000; object-fit: contain }
@layer { :where(\${part}[popover]) { background: #000; object-fit: contain; color: inherit; border: 0; padding: 0; overflow: visible } }
\${part} { position: fixed !important; top: 0 !important; left: 0 !important; z-index: 2147483647 !important; box-sizing: border-box !important;
  width: 100% !important; height: 100% !important; max-width: none !important; max-height: none !important; margin: 0 !important; transform: none !important }\`;
  let full = null;
  let isAbove = false;
  let isTurned = false;
  const turn = (orientation) => {
    isTurned = orientation !== 'any';
    ask({ orientation });
  };
  const show = (element) => {
    const changed = element || full;
    if (full) full.removeAttribute('duriv-full');
    if (isAbove) full.popover = null;
    full = element;
    if (full) full.setAttribute('duriv-full', '');
    // The first layer is the weakest.
    document.documentElement.prepend(style);
    // A card that blurs what lies behind it would keep its parts inside, and a header cover them.
    isAbove = full !== null && full.popover === null && full.matches(\`\${part}:not(dialog)\`);
    if (isAbove) {
      full.popover = 'manual';
      full.showPopover();
    }
    for (const name of ['fullscreenchange', 'webkitfullscreenchange'])
      if (changed) (changed.isConnected ? changed : document).dispatchEvent(new Event(name, { bubbles: true }));
    // Browsers hold a screen only while it is filled.
    if (!full && isTurned) turn('any');
  };
  async function enter() {
    ask({ display: 'immersive' });
    show(this);
  }
  async function exit() {
    if (full) ask({ display: 'standard' });
    show(null);
  }
  // A part that is taken out of the page fills nothing any more.
  new MutationObserver(() => full && !full.isConnected && exit()).observe(document, { childList: true, subtree: true });
  for (const name of ['requestFullscreen', 'webkitRequestFullscreen', 'webkitRequestFullScreen'])
    Element.prototype[name] = enter;
  for (const name of ['exitFullscreen', 'webkitExitFullscreen', 'webkitCancelFullScreen']) Document.prototype[name] = exit;
  const says = {
    fullscreenEnabled: () => true,
    webkitFullscreenEnabled: () => true,
    fullscreenElement: () => full,
    webkitFullscreenElement: () => full,
    webkitIsFullScreen: () => full !== null,
  };
  for (const [name, get] of Object.entries(says)) Object.defineProperty(Document.prototype, name, { get });
  addEventListener('message', ({ data }) => data && data.type === '${SCREEN_LEFT}' && full && show(null));
  if (!screen.orientation) return;
  screen.orientation.lock = async (way) => turn((/^(landscape|portrait)/.exec(way) || ['any'])[0]);
  screen.orientation.unlock = () => turn('any');
})();`;
