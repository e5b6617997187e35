import { isRecord } from '@/lib/isRecord';
import type { LayerEntries } from './layerEntries';

/** A layer that is still open after this time has refused to close and needs a new history entry. */
const CLOSING_MS = 600;

/** The current history entry: the router's id of its page, and how many layers are open above the page. */
function historyPosition() {
  const state: unknown = history.state;
  const { id, layers } = isRecord(state) ? state : {};
  return { page: id, layers: typeof layers === 'number' ? layers : 0 };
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
  let openLayers = 0;
  let currentPosition = historyPosition();

  const rememberPosition = () => {
    currentPosition = historyPosition();
    addresses.set(currentPosition.page, location.href);
  };
  const addMissingEntries = () => {
    while (historyPosition().layers < openLayers)
      push({ ...history.state, layers: historyPosition().layers + 1 }, '');
    currentPosition = historyPosition();
  };

  // The router calls these functions when it opens a page, changes its address or goes back.
  history.pushState = (state, unused, url) => {
    (historyPosition().layers > openLayers ? replace : push)(state, unused, url);
    rememberPosition();
  };
  history.replaceState = (state, unused, url) => {
    replace({ ...state, layers: historyPosition().layers }, unused, url);
    rememberPosition();
  };
  history.go = (steps = 0) => go(steps < 0 ? steps - historyPosition().layers : steps);

  const handlePopState = (event: PopStateEvent) => {
    const previousPosition = currentPosition;
    currentPosition = historyPosition();
    const address = addresses.get(currentPosition.page);
    if (address && address !== location.href) replace(history.state, '', address);
    // Layers that opened during the navigation have their entries above the old page, so they get new
    // entries.
    if (currentPosition.page !== previousPosition.page) return void setTimeout(addMissingEntries, CLOSING_MS);

    // Only the number of open layers has changed, which the router must not see.
    event.stopImmediatePropagation();
    if (currentPosition.layers >= previousPosition.layers) return;
    // The entries are left over from closed layers: skips them and goes back by one page.
    if (!openLayers) return go(-1 - currentPosition.layers);
    close(Math.max(1, openLayers - currentPosition.layers));
    setTimeout(addMissingEntries, CLOSING_MS);
  };
  // Capturing, to run before the router's listener.
  window.addEventListener('popstate', handlePopState, true);

  return {
    setOpen(count) {
      openLayers = count;
      addMissingEntries();
    },
  };
}
