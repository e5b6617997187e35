import { isRecord } from '@/lib/isRecord';
import type { LayerEntries } from './layerEntries';

/** By then a layer that was asked to close is gone, or stays. */
const CLOSED_WITHIN_MS = 600;

/** Where the browser stands: on which page, as the router names it, and how many layers above that. */
function place() {
  const state: unknown = history.state;
  const { id, layers } = isRecord(state) ? state : {};
  return { page: id, height: typeof layers === 'number' ? layers : 0 };
}

/**
 * Gives each layer an entry in the browser's history, above that of its page, so that Back closes it. The router
 * sees only its pages. An entry whose layer has closed in another way stays until the next layer or page takes it,
 * and Back goes past it: to leave it at once would take a moment in which the router may want to move, too.
 */
export function createLayerEntries(close: (count: number) => void): LayerEntries {
  const push = history.pushState.bind(history);
  const replace = history.replaceState.bind(history);
  const go = history.go.bind(history);
  /** A page may change its address while layers lie above it. */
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
    // What opened there already had its entry on the page that was just leaving.
    if (shown.page !== before.page) return void setTimeout(enterLayers, CLOSED_WITHIN_MS);

    event.stopImmediatePropagation();
    if (shown.height >= before.height) return;
    if (!open) return go(-1 - shown.height);
    close(Math.max(1, open - shown.height));
    setTimeout(enterLayers, CLOSED_WITHIN_MS);
  };
  // Before the router hears of it.
  window.addEventListener('popstate', followBrowser, true);

  return {
    setOpen(count) {
      open = count;
      enterLayers();
    },
  };
}
