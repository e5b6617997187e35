import { StyleSheet, type TextStyle } from 'react-native';
import { pageSurfaces, palettes, type Scheme, type ThemeColors } from './palettes';
import { radius, space } from './scales';

const sharedStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: colors.bg },
    centered: { flex: 1, backgroundColor: colors.bg, justifyContent: 'center', padding: space.xl },
    card: {
      backgroundColor: colors.surface,
      borderRadius: radius.xl,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      padding: space.lg,
    },
    input: {
      backgroundColor: colors.surface,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      paddingHorizontal: space.lg,
      paddingVertical: 14,
      fontSize: 16,
      color: colors.text,
    },
    btnPrimary: {
      backgroundColor: colors.ink,
      borderRadius: radius.md,
      paddingVertical: 15,
      alignItems: 'center',
      justifyContent: 'center',
    },
    btnPrimaryText: { color: colors.onInk, fontSize: 16, fontWeight: '600' },
    btnGhost: {
      borderWidth: 1,
      borderColor: colors.borderHi,
      borderRadius: radius.md,
      paddingVertical: 14,
      alignItems: 'center',
      justifyContent: 'center',
    },
    btnGhostText: { color: colors.text, fontSize: 16, fontWeight: '600' },
    btnDisabled: { opacity: 0.45 },
    link: { color: colors.accent, fontSize: 16, fontWeight: '500', textAlign: 'center' },
    linkRow: { paddingVertical: space.lg, alignItems: 'center' },
    rowDivider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
    error: { color: colors.danger, fontSize: 14, marginBottom: space.md },
    notice: { color: colors.success, fontSize: 14, marginBottom: space.md },
  });

const textStyles = (colors: ThemeColors) =>
  ({
    display: { fontSize: 30, fontWeight: '700', color: colors.text },
    title: { fontSize: 20, fontWeight: '700', color: colors.text },
    body: { fontSize: 16, fontWeight: '400', color: colors.text },
    bodyStrong: { fontSize: 16, fontWeight: '600', color: colors.text },
    label: { fontSize: 14, fontWeight: '500', color: colors.textDim },
    caption: { fontSize: 12, fontWeight: '400', color: colors.textDim },
  }) as const satisfies Record<string, TextStyle>;

const lookOf = (colors: ThemeColors) => ({
  colors,
  scheme: colors.scheme,
  ui: sharedStyles(colors),
  font: textStyles(colors),
});

export type ThemeLook = ReturnType<typeof lookOf>;

export const themeLooks: Readonly<Record<Scheme, ThemeLook>> = {
  light: lookOf(palettes.light),
  dark: lookOf(palettes.dark),
};

/** Creates a component's styles once for each palette instead of at each render. */
export function perPalette<Styles>(make: (colors: ThemeColors) => Styles): (colors: ThemeColors) => Styles {
  const cache = new Map<ThemeColors, Styles>();
  return (colors) => {
    const styles = cache.get(colors) ?? make(colors);
    cache.set(colors, styles);
    return styles;
  };
}

/** A card on a page of cards. In the dark it is hardly lighter than the page, so that only its edge shows it. */
export const pageCard = perPalette((colors) => ({
  backgroundColor: pageSurfaces(colors).card,
  borderWidth: StyleSheet.hairlineWidth,
  borderColor: colors.border,
}));
