import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { createStore, type Store } from '@/lib/store';

/** How high the foot of the page, or of the sheet on top, rises from the edge of the screen. */
const FootContext = createContext<Store<number>>(createStore(0));

/** Each modal has a foot of its own. */
export function NoticeFoot({ children }: { children: ReactNode }) {
  const [foot] = useState(() => createStore(0));
  return <FootContext value={foot}>{children}</FootContext>;
}

export const useNoticeFoot = () => useContext(FootContext).use();

/** Notices show above what stands at the foot: a composer, a sheet. */
export function NoticesAbove({ height }: { height: number }) {
  const foot = useContext(FootContext);
  useEffect(() => {
    if (!height) return;
    foot.set(height);
    return () => foot.set(0);
  }, [foot, height]);
  return null;
}

type Card = {
  isFloating: boolean;
  height: number;
  /** The space below a card at the bottom of the screen. */
  gap?: number;
};

/** The same for a card that stands at the foot of the screen, or floats in its middle. */
export function NoticesAboveCard({ isFloating, height, gap = 0 }: Card) {
  const window = useWindowDimensions();
  return <NoticesAbove height={isFloating ? (window.height + height) / 2 : height + gap} />;
}
