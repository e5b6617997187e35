import { useEffect, useRef } from 'react';
import { onBackButton } from './backButton';
import { createLayerEntries, type LayerEntries } from './layerEntries';

type Layer = { close: () => void };

/** Sheets, menus and dialogs that are open above the page; the newest is last. */
let layers: readonly Layer[] = [];
let stopListening = () => {};
let historyEntries: LayerEntries | undefined;

/** Call before the router starts: this wraps the history functions that the router uses. */
export function followBrowserHistory() {
  historyEntries = createLayerEntries((count) => {
    for (const { close } of layers.slice(-count).reverse()) close();
  });
}

/** Native modals receive the back button themselves, so their `onRequestClose` must call this function. */
export function closeTopLayer(): boolean {
  const top = layers.at(-1);
  top?.close();
  return top !== undefined;
}

function openLayer(layer: Layer): () => void {
  if (!layers.length) stopListening = onBackButton(closeTopLayer);
  layers = [...layers, layer];
  historyEntries?.setOpen(layers.length);
  return () => {
    layers = layers.filter((one) => one !== layer);
    historyEntries?.setOpen(layers.length);
    if (!layers.length) stopListening();
  };
}

/**
 * Lets the back button and Escape call `close` while something is open above the page. `isOpen` must be false
 * while the page is behind another one. A layer that contains other layers passes `useLayoutEffect`, so that
 * it is registered before them.
 */
export function useBackCloses(
  isOpen: boolean,
  close: () => void,
  useEffectHook: typeof useEffect = useEffect,
) {
  const latestClose = useRef(close);
  latestClose.current = close;
  useEffectHook(() => (isOpen ? openLayer({ close: () => latestClose.current() }) : undefined), [isOpen]);
}
