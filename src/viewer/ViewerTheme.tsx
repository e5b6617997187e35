import { createContext, type ReactNode } from 'react';
import { DarkThemeScope } from '@/ui/theme/ThemeProvider';

export const ViewerFileNameContext = createContext('');

/** The colour behind pictures and videos; null: the page's background. */
export const ViewerBackdropContext = createContext<string | null>(null);

export const ViewerTheme = ({ dark, children }: { dark: boolean; children: ReactNode }) =>
  dark ? <DarkThemeScope>{children}</DarkThemeScope> : children;
