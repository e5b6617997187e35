import { type ReactNode, useEffect, useState } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { onceIdle } from '@/platform/screen/onceIdle';

/** For what nobody waits for: its modules and calls would hold up the first screen. */
export function AfterFirstScreen({ children }: { children: ReactNode }) {
  const { initializing } = useAuth();
  const [isDrawn, setDrawn] = useState(false);
  // The first screen comes with the account.
  useEffect(() => (initializing ? undefined : onceIdle(() => setDrawn(true))), [initializing]);
  return isDrawn && children;
}
