import { createContext, useContext } from 'react';
import type { createToasts, Toasts } from './toasts';

export const ToastContext = createContext<ReturnType<typeof createToasts> | null>(null);

export function useToast(): Toasts {
  const toasts = useContext(ToastContext);
  if (!toasts) throw new Error('useToast must be used within <ToastProvider>');
  return toasts;
}
