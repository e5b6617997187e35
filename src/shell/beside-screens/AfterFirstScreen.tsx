import type { ReactNode } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { MountWhenIdle } from '@/ui/layout/MountWhenIdle';

/** For work that isn't urgent: its modules and requests would delay the first screen. */
export const AfterFirstScreen = ({ children }: { children: ReactNode }) =>
  !useAuth().initializing && <MountWhenIdle>{children}</MountWhenIdle>;
