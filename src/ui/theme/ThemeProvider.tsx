import { createContext, type ReactNode, useContext, useEffect, useLayoutEffect, useMemo } from 'react';
import { Appearance as DeviceLook, Platform, useColorScheme } from 'react-native';
import type { Scheme } from './palettes';
import {
  type Appearance,
  chooseAppearance,
  chooseFontSize,
  type FontSize,
  fontScaleOf,
  restoreThemeChoice,
  schemeFor,
  useAppearance,
  useFontSize,
} from './themeChoice';
import { type ThemeLook, themeLooks } from './themeStyles';

export type Theme = ThemeLook & {
  /** The factor chosen in the app. `useFontFactor` also includes the system's. */
  fontScale: number;
  preference: Appearance;
  setPreference: (choice: Appearance) => void;
  fontPref: FontSize;
  setFontPref: (choice: FontSize) => void;
};

const ThemeContext = createContext<Theme | null>(null);

export function ThemeProvider({ children }: { children: ReactNode }) {
  const preference = useAppearance();
  const fontPref = useFontSize();
  const scheme = schemeFor(preference, useColorScheme());

  // A layout effect, because browsers can read the stored choice before the first paint.
  useLayoutEffect(() => {
    void restoreThemeChoice();
  }, []);
  // Applies the palette to scroll bars, menus and other parts that the system draws.
  useEffect(() => {
    if (Platform.OS === 'web') document.documentElement.style.colorScheme = scheme;
  }, [scheme]);
  useEffect(() => {
    if (Platform.OS !== 'web')
      DeviceLook.setColorScheme(preference === 'system' ? 'unspecified' : preference);
  }, [preference]);

  const theme = useMemo(
    () => ({
      ...themeLooks[scheme],
      fontScale: fontScaleOf(fontPref),
      preference,
      setPreference: chooseAppearance,
      fontPref,
      setFontPref: chooseFontSize,
    }),
    [scheme, preference, fontPref],
  );
  return <ThemeContext value={theme}>{children}</ThemeContext>;
}

export function useTheme(): Theme {
  const theme = useContext(ThemeContext);
  if (!theme) throw new Error('useTheme must be used within <ThemeProvider>');
  return theme;
}

export const usePageBackground = (): string | undefined => useContext(ThemeContext)?.colors.bg;

function ThemeScope({ scheme, children }: { scheme: Scheme; children: ReactNode }) {
  const theme = useTheme();
  const scoped = useMemo(
    () => (theme.scheme === scheme ? theme : { ...theme, ...themeLooks[scheme] }),
    [theme, scheme],
  );
  return <ThemeContext value={scoped}>{children}</ThemeContext>;
}

export const LightThemeScope = ({ children }: { children: ReactNode }) => (
  <ThemeScope scheme="light">{children}</ThemeScope>
);

export const DarkThemeScope = ({ children }: { children: ReactNode }) => (
  <ThemeScope scheme="dark">{children}</ThemeScope>
);
