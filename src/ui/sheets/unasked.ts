import { createContext, useEffect, useState } from 'react';

/** What is pressed so soon was meant for what stood there before. */
const UNREAD_MS = 500;

/** What a modal has come up with by itself; null in one that somebody has opened. */
export const UnaskedContext = createContext<string | null>(null);

/** Whether nobody can have read yet what came up. */
export function useUnread(visible: boolean, unasked: string | null): boolean {
  const [read, setRead] = useState<string | null>(null);
  useEffect(() => {
    if (!visible || unasked === null) return;
    const timer = setTimeout(() => setRead(unasked), UNREAD_MS);
    return () => {
      clearTimeout(timer);
      setRead(null);
    };
  }, [visible, unasked]);
  return visible && unasked !== null && read !== unasked;
}
