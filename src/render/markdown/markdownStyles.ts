import type { TextStyle } from 'react-native';
import type { ThemeColors } from '@/ui/theme/palettes';

export type ElementStyle = Omit<TextStyle, 'cursor'>;

/** Style by kind of element. Sizes include the user's font scale. */
export type MarkdownStyles = Readonly<Record<string, ElementStyle>>;

type MarkdownLook = {
  variant: 'assistant' | 'user';
  colors: ThemeColors;
  fg?: string;
  compact?: boolean;
  flushBottom?: boolean;
  fontScale?: number;
};

export const CODE_FACE = 'Courier';

const built = new WeakMap<ThemeColors, Map<string, MarkdownStyles>>();

/** Returns the same object for the same look, because views and style sheets are cached by it. */
export function buildStyles(look: MarkdownLook): MarkdownStyles {
  const { variant, colors, fg, compact, flushBottom, fontScale } = look;
  const ofColors = built.get(colors) ?? new Map<string, MarkdownStyles>();
  built.set(colors, ofColors);
  const key = JSON.stringify([variant, fg, compact, flushBottom, fontScale]);
  const styles = ofColors.get(key) ?? makeStyles(look);
  ofColors.set(key, styles);
  return styles;
}

function makeStyles({
  variant,
  colors,
  fg,
  compact = false,
  flushBottom = false,
  fontScale = 1,
}: MarkdownLook): MarkdownStyles {
  const size = (fontSize: number, lineHeight: number): ElementStyle => ({
    fontSize: Math.round(fontSize * fontScale * 2) / 2,
    lineHeight: Math.round(lineHeight * fontScale * 2) / 2,
  });
  const heading = (fontSize: number, lineHeight: number, marginTop: number): ElementStyle => ({
    ...size(fontSize, lineHeight),
    fontWeight: 'bold',
    marginTop: compact ? marginTop / 2 : marginTop,
    marginBottom: compact ? 4 : 8,
  });
  const color = fg ?? colors.text;
  const shade = (opacity: number) => `rgba(${colors.scheme === 'dark' ? '255,255,255' : '0,0,0'},${opacity})`;
  const tint = shade(variant === 'user' ? 0.1 : 0.06);
  const gap = compact ? 6 : 8;
  const cell = size(13, 20);

  return {
    body: {
      color,
      ...(compact ? size(14, 22) : size(16, 25)),
      ...(flushBottom && !compact && { marginBottom: -8 }),
    },
    paragraph: { marginBottom: gap },
    heading1: compact ? heading(15, 22, 16) : heading(20, 28, 20),
    heading2: compact ? heading(14, 21, 16) : heading(18, 26, 18),
    heading3: compact ? heading(13, 20, 12) : heading(16, 25, 14),
    heading4: compact ? heading(13, 20, 12) : heading(16, 25, 12),
    heading5: compact ? heading(13, 20, 12) : heading(16, 25, 12),
    heading6: compact ? heading(13, 20, 12) : heading(16, 25, 12),
    bullet_list: { marginBottom: gap },
    ordered_list: { marginBottom: gap },
    blockquote: {
      backgroundColor: tint,
      borderLeftWidth: 3,
      borderLeftColor: colors.border,
      marginBottom: gap,
    },
    link: {
      color: variant === 'user' && fg ? fg : colors.accent,
      textDecorationLine: 'underline',
    },
    citation: { color: colors.textDim, backgroundColor: colors.surfaceAlt },
    code_inline: { fontFamily: CODE_FACE, backgroundColor: tint },
    code_block: { fontFamily: CODE_FACE, backgroundColor: tint, ...size(13, 18) },
    hr: { backgroundColor: colors.border, height: 1, marginVertical: 16 },
    table: { borderColor: colors.border },
    thead: { backgroundColor: shade(0.06) },
    striped: { backgroundColor: shade(0.025) },
    th: { ...cell, fontWeight: 'bold' },
    td: cell,
  };
}

const SIDES = ['left', 'center', 'right'] as const;
const sided = new WeakMap<ElementStyle, ReadonlyMap<string | undefined, ElementStyle>>();

/** Adds a text alignment. Returns the same object each time, because other styles are cached by it. */
export function alignedStyle(style: ElementStyle, side: string | undefined): ElementStyle {
  const all =
    sided.get(style) ??
    new Map<string | undefined, ElementStyle>(
      SIDES.map((textAlign) => [textAlign, { ...style, textAlign }] as const),
    );
  sided.set(style, all);
  return all.get(side) ?? style;
}

const within = new WeakMap<MarkdownStyles, Map<ElementStyle, MarkdownStyles>>();
const PLAIN: ElementStyle = {};

/** Styles for texts inside an element: they take over the element's font, and paragraphs have no margins. */
export function stylesWithin(styles: MarkdownStyles, own: ElementStyle = PLAIN): MarkdownStyles {
  const known = within.get(styles) ?? new Map<ElementStyle, MarkdownStyles>();
  within.set(styles, known);
  const { color, fontSize, lineHeight, fontWeight, fontFamily, textAlign } = { ...styles.body, ...own };
  const made = known.get(own) ?? {
    ...styles,
    body: { color, fontSize, lineHeight, fontWeight, fontFamily, textAlign },
    paragraph: { marginTop: 0, marginBottom: 0 },
  };
  known.set(own, made);
  return made;
}
