import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { createStore, type Store } from '@/lib/store';

/** Height of what stands at the bottom of the page or of the topmost modal. Toasts are placed above it. */
const OffsetContext = createContext<Store<number>>(createStore(0));

/** Each modal has a bottom area of its own. */
export function ToastOffsetScope({ children }: { children: ReactNode }) {
  const [offset] = useState(() => createStore(0));
  return <OffsetContext value={offset}>{children}</OffsetContext>;
}

export const useToastOffset = () => useContext(OffsetContext).use();

/** Places toasts above something at the bottom of the screen, such as a composer or a sheet. */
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
  /** Distance between the card and the bottom of the screen. */
  gap?: number;
};

/** Places toasts above a card, which is at the bottom of a phone or in the middle of a tablet. */
export function ToastsAboveCard({ isFloating, height, gap = 0 }: Card) {
  const window = useWindowDimensions();
  return <ToastsAbove height={isFloating ? (window.height + height) / 2 : height + gap} />;
}
