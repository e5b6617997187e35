/*
 * Builds the table of styles for a look and derives from it the styles of aligned cells and of
 * texts inside an element. Each result is cached, and the derived ones are looked up by the style
 * objects they come from. So a caller has to pass on the objects it got here, unchanged, instead
 * of copies.
 */
import type { TextStyle } from 'react-native';
import { memoize } from '@/lib/memoize';
import type { ThemeColors } from '@/ui/theme/palettes';
import { CODE_FONT } from './codeFont';

export type ElementStyle = Omit<TextStyle, 'cursor'>;

/** Style by kind of element. Sizes include the user's font scale. */
export type MarkdownStyles = Readonly<Record<string, ElementStyle>>;

type MarkdownLook = {
  variant: 'assistant' | 'user';
  colors: ThemeColors;
  /** Text colour. */
  fg?: string;
  compact?: boolean;
  /**
   * Takes back the gap below the last block with a negative margin on the body. It has no effect
   * on a compact look.
   */
  flushBottom?: boolean;
  fontScale?: number;
};

const stylesByLook = memoize((_: ThemeColors) => new Map<string, MarkdownStyles>());

/** Returns the same object for the same look, because views and style sheets are cached by it. */
export function buildStyles(look: MarkdownLook): MarkdownStyles {
  const { variant, colors, fg, compact, flushBottom, fontScale } = look;
  const knownStyles = stylesByLook(colors);
  // A new field that changes the styles must be added here, or looks that differ only in it would
  // share one table. An omitted field is written as null, so leaving out `compact` and passing
  // false give two equal but separate tables.
  const key = JSON.stringify([variant, fg, compact, flushBottom, fontScale]);
  const styles = knownStyles.get(key) ?? makeStyles(look);
  knownStyles.set(key, styles);
  return styles;
}

/**
 * With a scale of 1.1, a cell's 13 and 20 become 14.5 and 22. Margins don't grow with the scale.
 */
function makeStyles({
  variant,
  colors,
  fg,
  compact = false,
  flushBottom = false,
  fontScale = 1,
}: MarkdownLook): MarkdownStyles {
  /** Scaled, and rounded to half points. */
  const size = (fontSize: number, lineHeight: number): ElementStyle => ({
    fontSize: Math.round(fontSize * fontScale * 2) / 2,
    lineHeight: Math.round(lineHeight * fontScale * 2) / 2,
  });
  // Callers pass the top margin before it is halved: a compact heading with 16 gets 8.
  const heading = (fontSize: number, lineHeight: number, marginTop: number): ElementStyle => ({
    ...size(fontSize, lineHeight),
    fontWeight: 'bold',
    marginTop: compact ? marginTop / 2 : marginTop,
    marginBottom: compact ? 4 : 8,
  });
  const color = fg ?? colors.text;
  // A translucent white or black, so that the colour behind it shows through.
  const shade = (opacity: number) => `rgba(${colors.scheme === 'dark' ? '255,255,255' : '0,0,0'},${opacity})`;
  const tint = shade(variant === 'user' ? 0.1 : 0.06);
  // The 8 must match the -8 that `flushBottom` sets on the body below.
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
    code_inline: { fontFamily: CODE_FONT, backgroundColor: tint },
    code_block: { fontFamily: CODE_FONT, backgroundColor: tint, ...size(13, 18) },
    hr: { backgroundColor: colors.border, height: 1, marginVertical: 16 },
    table: { borderColor: colors.border },
    thead: { backgroundColor: shade(0.06) },
    striped: { backgroundColor: shade(0.025) },
    th: { ...cell, fontWeight: 'bold' },
    td: cell,
  };
}

const SIDES = ['left', 'center', 'right'] as const;
/**
 * All three variants of a style are made at once. A side that isn't among them, or undefined, gets
 * the style itself.
 */
const alignedStyles = memoize(
  (style: ElementStyle) =>
    new Map<string | undefined, ElementStyle>(SIDES.map((textAlign) => [textAlign, { ...style, textAlign }])),
);

/** Adds a text alignment. Returns the same object each time, because other styles are cached by it. */
export const alignedStyle = (style: ElementStyle, side: string | undefined): ElementStyle =>
  alignedStyles(style).get(side) ?? style;

/**
 * Cached by the table first and then by the element's style. A style object written anew for each
 * call would miss the cache.
 */
const innerStyles = memoize((styles: MarkdownStyles) =>
  memoize((elementStyle: ElementStyle): MarkdownStyles => {
    // The element's values win: in a 'th' the text is bold with the cell's size, but keeps the
    // body's colour.
    const font = { ...styles.body, ...elementStyle };
    // Only text properties are taken over. Backgrounds, borders and the body's negative margin
    // belong to the outer element and would otherwise apply a second time inside it.
    const { color, fontSize, lineHeight, fontWeight, fontFamily, textAlign } = font;
    return {
      ...styles,
      body: { color, fontSize, lineHeight, fontWeight, fontFamily, textAlign },
      paragraph: { marginTop: 0, marginBottom: 0 },
    };
  }),
);

/**
 * One shared object, so that calls without a style find the same cached table.
 */
const NO_STYLE: ElementStyle = {};

/** Styles for texts inside an element: they take over the element's font, and paragraphs have no margins. */
export const stylesWithin = (styles: MarkdownStyles, elementStyle = NO_STYLE): MarkdownStyles =>
  innerStyles(styles)(elementStyle);
