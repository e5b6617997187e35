import type { ReactNode } from 'react';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { OnPhone } from './OnPhone';

/** The providers that views with texts need: `render(view, { wrapper: InApp })`. */
export const InApp = ({ children }: { children: ReactNode }) => (
  <OnPhone>
    <ToastProvider>{children}</ToastProvider>
  </OnPhone>
);
