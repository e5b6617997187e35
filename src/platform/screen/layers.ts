import { useEffect, useRef } from 'react';
import { onBackButton } from './backButton';
import { createLayerEntries, type LayerEntries } from './layerEntries';

type Layer = { close: () => void };

/** Open layers, the newest last. */
let layers: readonly Layer[] = [];
let stopListening = () => {};
let entries: LayerEntries | undefined;

/** Must be called before the router starts, because it wraps the history functions that the router uses. */
export function followBrowserHistory() {
  entries = createLayerEntries((count) => {
    for (const { close } of layers.slice(-count).reverse()) close();
  });
}

/** Native modals receive the back button themselves and call this function. */
export function closeTopLayer(): boolean {
  const top = layers.at(-1);
  top?.close();
  return top !== undefined;
}

function openLayer(layer: Layer): () => void {
  if (!layers.length) stopListening = onBackButton(closeTopLayer);
  layers = [...layers, layer];
  entries?.setOpen(layers.length);
  return () => {
    layers = layers.filter((one) => one !== layer);
    entries?.setOpen(layers.length);
    if (!layers.length) stopListening();
  };
}

/**
 * Lets the back button of the phone or browser, and Escape, call `close` while something is open above the
 * page. The newest layer closes first. `isOpen` must be false while the page is behind another one. A layer
 * that contains others passes `useLayoutEffect`, to be registered before them.
 */
export function useBackCloses(isOpen: boolean, close: () => void, useOpening: typeof useEffect = useEffect) {
  const newest = useRef(close);
  newest.current = close;
  useOpening(() => (isOpen ? openLayer({ close: () => newest.current() }) : undefined), [isOpen]);
}
