import type { ReactNode } from 'react';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { OnPhone } from './OnPhone';

/** For views that have something to say: `render(view, { wrapper: InApp })`. */
export const InApp = ({ children }: { children: ReactNode }) => (
  <OnPhone>
    <ToastProvider>{children}</ToastProvider>
  </OnPhone>
);
