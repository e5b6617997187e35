import { buildStyles, type MarkdownStyles } from '@/render/markdown/markdownStyles';
import type { ThemeColors } from '@/ui/theme/palettes';

const cache = new WeakMap<ThemeColors, Map<number, MarkdownStyles>>();

/** Returns the same object for the same colours and size. */
export function fileMarkdownStyles(colors: ThemeColors, fontScale: number): MarkdownStyles {
  const ofColors = cache.get(colors) ?? new Map<number, MarkdownStyles>();
  cache.set(colors, ofColors);
  const styles = ofColors.get(fontScale) ?? makeStyles(colors, fontScale);
  ofColors.set(fontScale, styles);
  return styles;
}

function makeStyles(colors: ThemeColors, fontScale: number): MarkdownStyles {
  const styles = buildStyles({ variant: 'assistant', colors, fontScale });
  const size = (fontSize: number, lineHeight: number) => ({
    fontSize: fontSize * fontScale,
    lineHeight: lineHeight * fontScale,
  });
  return {
    ...styles,
    body: { ...styles.body, ...size(16, 24) },
    heading1: { ...styles.heading1, ...size(26, 34) },
    heading2: { ...styles.heading2, ...size(22, 30) },
    heading3: { ...styles.heading3, ...size(18, 26), fontWeight: '600' },
    link: { color: colors.text, textDecorationLine: 'underline' },
    blockquote: { ...styles.blockquote, backgroundColor: colors.surface },
  };
}
