import type { ReactNode } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { MountWhenIdle } from '@/ui/layout/MountWhenIdle';

export const AfterFirstScreen = ({ children }: { children: ReactNode }) =>
  !useAuth().initializing && <MountWhenIdle>{children}</MountWhenIdle>;
