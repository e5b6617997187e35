import { useEffect, useRef } from 'react';
import { onBackButton } from './backButton';
import { createLayerEntries, type LayerEntries } from './layerEntries';

type Layer = { close: () => void };

/** What lies on top of the page, the newest last. */
let layers: readonly Layer[] = [];
let stopListening = () => {};
let entries: LayerEntries | undefined;

/** To be called before the router begins: what it does to the browser's history has to be seen from the start. */
export function followBrowserHistory() {
  entries = createLayerEntries((count) => {
    for (const { close } of layers.slice(-count).reverse()) close();
  });
}

/** Modals of the phone keep its back button to themselves, and hand it on here. */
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
 * For everything that opens on top of a page. While it is open, the way back closes it: the phone's back button, Back
 * in the browser, Escape. What opened last goes first. On a page behind another one nothing is open. A frame opens with
 * `useLayoutEffect`: below what is open in it from the start.
 */
export function useBackCloses(isOpen: boolean, close: () => void, useOpening: typeof useEffect = useEffect) {
  const newest = useRef(close);
  newest.current = close;
  useOpening(() => (isOpen ? openLayer({ close: () => newest.current() }) : undefined), [isOpen]);
}
