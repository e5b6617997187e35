import type { ReactNode } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { OnceIdle } from '@/ui/layout/OnceIdle';

/** For work that isn't urgent: its modules and requests would delay the first screen. */
export const AfterFirstScreen = ({ children }: { children: ReactNode }) =>
  !useAuth().initializing && <OnceIdle>{children}</OnceIdle>;
