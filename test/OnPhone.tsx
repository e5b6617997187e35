import type { ReactNode } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';

const PHONE = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 40, bottom: 20, left: 0, right: 0 },
};

/** The providers that views of the kit need: `render(view, { wrapper: OnPhone })`. */
export const OnPhone = ({ children }: { children: ReactNode }) => (
  <SafeAreaProvider initialMetrics={PHONE}>
    <ThemeProvider>{children}</ThemeProvider>
  </SafeAreaProvider>
);
