import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { createStore, type Store } from '@/lib/store';

/**
 * Height of the composer, sheet or other part at the bottom of the page or of the topmost modal. Toasts
 * appear above.
 */
const OffsetContext = createContext<Store<number>>(createStore(0));

export function ToastOffsetScope({ children }: { children: ReactNode }) {
  const [offset] = useState(() => createStore(0));
  return <OffsetContext value={offset}>{children}</OffsetContext>;
}

export const useToastOffset = () => useContext(OffsetContext).use();

export function ToastsAbove({ height }: { height: number }) {
  const offset = useContext(OffsetContext);
  useEffect(() => {
    if (!height) return;
    offset.set(height);
    return () => offset.set(0);
  }, [offset, height]);
  return null;
}

type Card = {
  isFloating: boolean;
  height: number;
  gap?: number;
};

/** `isFloating` cards are in the middle of a tablet, others at the bottom, `gap` points above the edge. */
export function ToastsAboveCard({ isFloating, height, gap = 0 }: Card) {
  const window = useWindowDimensions();
  return <ToastsAbove height={isFloating ? (window.height + height) / 2 : height + gap} />;
}
