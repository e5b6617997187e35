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
  /** Screens that measure texts multiply it with the system's own factor. */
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

  // Before the first drawing shows: browsers have the choice at hand by then.
  useLayoutEffect(() => {
    void restoreThemeChoice();
  }, []);
  // What the device draws by itself is to match: scroll bars, menus, the bar with the phone's buttons.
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

/** Also outside of the provider, where there is none. */
export const usePageGround = (): string | undefined => useContext(ThemeContext)?.colors.bg;

function ThemeScope({ scheme, children }: { scheme: Scheme; children: ReactNode }) {
  const theme = useTheme();
  const scoped = useMemo(
    () => (theme.scheme === scheme ? theme : { ...theme, ...themeLooks[scheme] }),
    [theme, scheme],
  );
  return <ThemeContext value={scoped}>{children}</ThemeContext>;
}

/** Always light below here, as for a picture that is shared. */
export const LightThemeScope = ({ children }: { children: ReactNode }) => (
  <ThemeScope scheme="light">{children}</ThemeScope>
);

/** Always dark below here, as behind photos and videos. */
export const DarkThemeScope = ({ children }: { children: ReactNode }) => (
  <ThemeScope scheme="dark">{children}</ThemeScope>
);
