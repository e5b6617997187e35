import type { ReactNode } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { OnceIdle } from '@/ui/layout/OnceIdle';

/** For what nobody waits for: its modules and calls would hold up the first screen, which comes with the account. */
export const AfterFirstScreen = ({ children }: { children: ReactNode }) =>
  !useAuth().initializing && <OnceIdle>{children}</OnceIdle>;
