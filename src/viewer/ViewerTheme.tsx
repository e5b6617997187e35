import { createContext, type ReactNode } from 'react';
import { DarkThemeScope } from '@/ui/theme/ThemeProvider';

/** Of the file on show, for notices that name it. */
export const ViewerFileNameContext = createContext('');

/** The colour behind pictures and videos; null for that of the page. */
export const ViewerBackdropContext = createContext<string | null>(null);

export const ViewerTheme = ({ dark, children }: { dark: boolean; children: ReactNode }) =>
  dark ? <DarkThemeScope>{children}</DarkThemeScope> : children;
