import { isRecord } from '@/lib/isRecord';
import type { LayerEntries } from './layerEntries';

/** A layer that is still open after this time has refused to close and needs a new history entry. */
const CLOSED_WITHIN_MS = 600;

/** `page` is the router's id; `height` is the number of layers above the page. */
function place() {
  const state: unknown = history.state;
  const { id, layers } = isRecord(state) ? state : {};
  return { page: id, height: typeof layers === 'number' ? layers : 0 };
}

/**
 * Gives each open layer (sheet, menu or dialog) an entry in the browser's history, so that the browser's Back
 * button closes the layer. The router doesn't see these entries. If a layer closes in another way, its entry
 * stays until the next layer or page reuses it, because removing an entry is asynchronous and could collide
 * with a navigation.
 */
export function createLayerEntries(close: (count: number) => void): LayerEntries {
  const push = history.pushState.bind(history);
  const replace = history.replaceState.bind(history);
  const go = history.go.bind(history);
  /** A page may change its address while layers are open above it, so the newest address of each page is kept. */
  const addresses = new Map<unknown, string>();
  let open = 0;
  let shown = place();

  const noteMove = () => {
    shown = place();
    addresses.set(shown.page, location.href);
  };
  const enterLayers = () => {
    while (place().height < open) push({ ...history.state, layers: place().height + 1 }, '');
    shown = place();
  };

  history.pushState = (state, unused, url) => {
    (place().height > open ? replace : push)(state, unused, url);
    noteMove();
  };
  history.replaceState = (state, unused, url) => {
    replace({ ...state, layers: place().height }, unused, url);
    noteMove();
  };
  history.go = (steps = 0) => go(steps < 0 ? steps - place().height : steps);

  const followBrowser = (event: PopStateEvent) => {
    const before = shown;
    shown = place();
    const address = addresses.get(shown.page);
    if (address && address !== location.href) replace(history.state, '', address);
    // Layers that opened during the navigation have their entries above the old page, so they get new
    // entries.
    if (shown.page !== before.page) return void setTimeout(enterLayers, CLOSED_WITHIN_MS);

    event.stopImmediatePropagation();
    if (shown.height >= before.height) return;
    if (!open) return go(-1 - shown.height);
    close(Math.max(1, open - shown.height));
    setTimeout(enterLayers, CLOSED_WITHIN_MS);
  };
  // Capturing, to run before the router's listener.
  window.addEventListener('popstate', followBrowser, true);

  return {
    setOpen(count) {
      open = count;
      enterLayers();
    },
  };
}
