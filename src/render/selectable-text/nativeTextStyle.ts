import { memoize } from '@/lib/memoize';
import type { MarkdownTextStyle } from '@/platform/pages/MarkdownText';
import { CITE_SCHEME } from '@/render/markup/citationLinks';
import type { ElementStyle, MarkdownStyles } from '../markdown/markdownStyles';
import { SEARCH_MARK_STYLE } from '../search-text/searchHits';

const colorOf = (value: unknown) => (typeof value === 'string' ? value : undefined);
const number = (value: unknown) => (typeof value === 'number' ? value : undefined);

function fontOf({
  color,
  fontSize,
  fontFamily,
  fontWeight,
  lineHeight,
  marginTop,
  marginBottom,
}: ElementStyle) {
  const fields = {
    color: colorOf(color),
    fontSize,
    fontFamily,
    fontWeight: fontWeight === undefined ? undefined : String(fontWeight),
    lineHeight,
    marginTop: number(marginTop) ?? 0,
    marginBottom: number(marginBottom) ?? 0,
  };
  // An undefined field would override the view's default.
  return withoutUndefined(fields);
}

function withoutUndefined<T extends object>(fields: T): T {
  const filled = { ...fields };
  for (const name in filled) if (filled[name] === undefined) delete filled[name];
  return filled;
}

export const nativeTextStyle = memoize((styles: MarkdownStyles): MarkdownTextStyle => {
  const { body = {}, hr = {}, blockquote = {}, link = {}, citation = {}, code_inline: code = {} } = styles;
  // The margins of the body apply to the view, not to each paragraph.
  const { marginTop: _above, marginBottom: _below, ...bodyText } = body;
  const textStyleOf = (entry: string) => fontOf({ ...bodyText, ...styles[entry] });
  const marker = colorOf(body.color);
  return {
    paragraph: withoutUndefined({ ...textStyleOf('paragraph'), textAlign: body.textAlign }),
    h1: textStyleOf('heading1'),
    h2: textStyleOf('heading2'),
    h3: textStyleOf('heading3'),
    h4: textStyleOf('heading4'),
    h5: textStyleOf('heading5'),
    h6: textStyleOf('heading6'),
    list: withoutUndefined({
      ...textStyleOf('bullet_list'),
      itemSpacing: 4,
      gapWidth: 12,
      markerMinWidth: 14,
      bulletColor: marker,
      markerColor: marker,
    }),
    blockquote: withoutUndefined({
      ...textStyleOf('blockquote'),
      borderWidth: 3,
      gapWidth: 10,
      borderColor: colorOf(blockquote.borderLeftColor),
      backgroundColor: colorOf(blockquote.backgroundColor),
    }),
    link: withoutUndefined({ color: colorOf(link.color), underline: true }),
    linkVariants: {
      [`^${CITE_SCHEME}`]: withoutUndefined({ color: colorOf(citation.color), underline: false }),
    },
    highlight: SEARCH_MARK_STYLE,
    superscript: { fontScale: 0.75, baselineOffsetScale: 0.09 },
    inlineImage: { size: Math.round((body.fontSize ?? 16) * 0.8) },
    thematicBreak: withoutUndefined({
      color: colorOf(hr.backgroundColor),
      height: number(hr.height),
      marginTop: number(hr.marginTop) ?? number(hr.marginVertical) ?? 10,
      marginBottom: number(hr.marginBottom) ?? number(hr.marginVertical) ?? 10,
    }),
    code: withoutUndefined({
      fontFamily: code.fontFamily,
      // By default, the view draws inline code in crimson with a pink border.
      color: colorOf(code.color ?? body.color),
      borderColor: 'transparent',
      backgroundColor: colorOf(code.backgroundColor),
    }),
  };
});
