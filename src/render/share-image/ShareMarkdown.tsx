/*
 * Turns Markdown into React Native views for the share image. The text is parsed into a tree; draw
 * walks its blocks recursively and hands text style and list depth down, while drawInline renders
 * what sits inside a line. Fenced blocks with the share languages carry JSON and become pictures
 * or cards, and tables go to ShareTable together with drawInline.
 */
import { memo, type ReactNode, useMemo } from 'react';
import { StyleSheet, type TextStyle, View } from 'react-native';
import { parseJson } from '@/lib/parseJson';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { type MarkdownElement, shownNumber } from '@/render/markdown/markdownElement';
import { messageParser } from '@/render/markdown/markdownParser';
import { markdownTree } from '@/render/markdown/markdownTree';
import { PictureText as Text } from '@/ui/text/Text';
import { ShareCardBlock } from './ShareCardBlock';
import { ShareImage } from './ShareImage';
import { ShareTable } from './ShareTable';
import {
  readShareCard,
  readShareImage,
  SHARE_CARD_INFO,
  SHARE_CHIP_INFO,
  SHARE_IMAGE_INFO,
  type ShareLangIndex,
} from './shareBlocks';
import { SHARE_PALETTE } from './shareStyle';
import { firstText } from './tablePlan';

type ShareMarkdownProps = {
  text: string;
  /**
   * Room for a block across the column; pictures and tables derive their own widths from it.
   */
  width: number;
  langIndex: ShareLangIndex;
};

/**
 * What a block takes over from the blocks around it: the text style of the enclosing heading or
 * quote, and the number of lists it is nested in. A View does not pass text styles on to its
 * children, so draw has to carry them.
 */
type InheritedStyle = { text: TextStyle; depth: number };

export const ShareMarkdown = memo(({ text, width, langIndex }: ShareMarkdownProps) => {
  // Keeping the tree while the text is unchanged also keeps the table elements identical, on which
  // the memoised plan in ShareTable depends.
  const elements = useMemo(() => markdownTree(messageParser.parse(text, {})), [text]);

  const draw = (element: MarkdownElement, inherited: InheritedStyle): ReactNode => {
    const { type, key, content, attributes, children } = element;
    // Draws the children with the inherited values, of which `change` replaces only those it
    // names.
    const drawChildren = (change: Partial<InheritedStyle> = {}) =>
      children.map((child) => draw(child, { ...inherited, ...change }));
    // Headings replace the inherited text style as a whole, so a heading inside a quote has its
    // own colour and not the muted one of the quote.
    const headingText = HEADINGS.get(type);
    if (headingText) {
      return (
        <View key={key} style={styles.heading}>
          {drawChildren({ text: headingText })}
        </View>
      );
    }
    switch (type) {
      // Here blocks end and inline content begins: one outer Text takes the inherited style, and
      // the nested Texts from drawInline build on it.
      case 'textgroup':
        return (
          <Text key={key} style={inherited.text}>
            {children.map(drawInline)}
          </Text>
        );
      case 'paragraph':
        return (
          <View key={key} style={styles.paragraph}>
            {drawChildren()}
          </View>
        );
      case 'blockquote':
        return (
          <View key={key} style={styles.quote}>
            {drawChildren({ text: { ...inherited.text, color: SHARE_PALETTE.sub } })}
          </View>
        );
      case 'hr':
        return <View key={key} style={styles.rule} />;
      case 'bullet_list':
      // The contents of an item are drawn one level deeper, so a list within a list sees depth 1
      // and gets the tighter innerList spacing and a different bullet.
      case 'ordered_list':
        return (
          <View key={key} style={inherited.depth ? styles.innerList : styles.list}>
            {children.map((item, index) => (
              <View key={item.key} style={styles.item}>
                {type === 'bullet_list' ? (
                  <Bullet item={item} {...inherited} />
                ) : (
                  <ItemNumber list={element} index={index} text={inherited.text} />
                )}
                <View style={styles.itemBody}>
                  {item.children.map((child) => draw(child, { ...inherited, depth: inherited.depth + 1 }))}
                </View>
              </View>
            ))}
          </View>
        );
      case 'table':
        return (
          <ShareTable key={key} table={element} width={width} langIndex={langIndex} drawInline={drawInline} />
        );
      case 'fence':
      case 'code_block':
        // A block without a language gets "", which Fence shows as plain code with no language
        // line.
        return <Fence key={key} info={attributes.language ?? ''} content={content} width={width} />;
      default:
        return <View key={key}>{drawChildren()}</View>;
    }
  };
  return elements.map((element) => draw(element, { text: styles.text, depth: 0 }));
});

/**
 * Needs no inherited style, because a Text nested in another Text takes over its style. It can
 * therefore live outside the component and be used for table cells too.
 */
function drawInline({ type, key, content, attributes, children }: MarkdownElement): ReactNode {
  switch (type) {
    case 'text':
      return content;
    case 'softbreak':
    case 'hardbreak':
      // Within a Text, a line break is simply a newline character; soft and hard breaks look the
      // same on the image.
      return '\n';
    // Only the alternative text appears here. Pictures that are to be drawn arrive as fenced share
    // blocks and are handled by Fence.
    case 'image':
      return (
        <Text key={key} style={styles.sub}>
          {attributes.alt?.trim()}
        </Text>
      );
    case 'code_inline':
      return (
        <Text key={key} style={styles.code}>
          {content}
        </Text>
      );
    // A type without an entry in INLINE gets no style of its own, but its children are still
    // shown.
    default:
      return (
        <Text key={key} style={INLINE.get(type)}>
          {children.map(drawInline)}
        </Text>
      );
  }
}

function Fence({ info, content, width }: { info: string; content: string; width: number }) {
  // Removes only the final line break, which would otherwise show as an empty last line.
  const code = content.replace(/\n$/, '');
  // Share blocks never fall through to the code box: if the reader yields no data, nothing is
  // drawn, so raw JSON does not end up on the image.
  if (info === SHARE_IMAGE_INFO || info === SHARE_CARD_INFO) {
    const data = parseJson(code);
    const image = info === SHARE_IMAGE_INFO && readShareImage(data);
    const card = info === SHARE_CARD_INFO && readShareCard(data);
    if (image) return <ShareImage data={image} width={width} />;
    return card ? <ShareCardBlock data={card} /> : null;
  }
  if (info === SHARE_CHIP_INFO) return <Text style={styles.chip}>{code}</Text>;
  // The info string may hold more than the language: "ts title=a" shows "ts".
  const [language] = info.split(/\s/);
  return (
    <View style={styles.codeBox}>
      {language ? <Text style={styles.language}>{language}</Text> : null}
      <Text style={styles.codeText}>{code}</Text>
    </View>
  );
}

const DIGIT_WIDTH = 8.5;

type ItemNumberProps = { list: MarkdownElement; index: number; text: TextStyle };

function ItemNumber({ list, index, text }: ItemNumberProps) {
  // The number of the last item sets the width for the whole list, so the texts line up. If the
  // last number is "12", each item reserves 10 + 8.5 × 2 = 27.
  const minWidth = 10 + DIGIT_WIDTH * shownNumber(list, list.children.length - 1).length;
  return (
    <Text style={[text, styles.number, { minWidth }]}>
      {shownNumber(list, index) + (list.attributes.delimiter ?? '.')}
    </Text>
  );
}

/**
 * Draws a dot at depth 0, a ring at depth 1 and a square from depth 2 on, in the colour of the
 * text beside it.
 */
function Bullet({ item, text, depth }: InheritedStyle & { item: MarkdownElement }) {
  // An item that starts with a checkbox character already has its mark in the text, so a bullet
  // would be a second one.
  if (/^[☐☑]/.test(firstText(item))) return null;
  const color = text.color ?? SHARE_PALETTE.text;
  // The array has no entry from depth 2 on; the resulting undefined selects the square below.
  const shape = [
    { ...styles.dot, backgroundColor: color },
    { ...styles.ring, borderColor: color },
  ][depth];
  // As high as one line of text, so the centred shape sits beside the first line even if the item
  // wraps.
  return (
    <View style={[styles.marker, { height: text.lineHeight }]}>
      <View style={shape ?? [styles.square, { backgroundColor: color }]} />
    </View>
  );
}

const { text: color, sub, faint, rule, soft, bar, chip } = SHARE_PALETTE;

const styles = StyleSheet.create({
  text: { color, fontSize: 16, lineHeight: 25 },
  sub: { color: sub },
  paragraph: { marginBottom: 10 },
  heading: { marginTop: 6, marginBottom: 8 },
  quote: { marginBottom: 10, paddingLeft: 12, borderLeftWidth: 3, borderLeftColor: bar },
  rule: { height: 1, marginVertical: 14, backgroundColor: rule },
  list: { marginBottom: 10, gap: 3 },
  innerList: { marginTop: 3, gap: 3 },
  item: { flexDirection: 'row' },
  itemBody: { flex: 1, minWidth: 0 },
  number: { marginRight: 7, textAlign: 'right', fontVariant: ['tabular-nums'] },
  marker: { width: 20, paddingLeft: 5, justifyContent: 'center' },
  dot: { width: 6, height: 6, borderRadius: 3 },
  ring: { width: 6.5, height: 6.5, borderRadius: 3.25, borderWidth: 1.2 },
  square: { width: 5, height: 5 },
  code: { fontFamily: CODE_FONT, fontSize: 14, backgroundColor: soft },
  codeBox: { marginBottom: 12, padding: 12, borderRadius: 10, backgroundColor: soft },
  language: { marginBottom: 4, color: faint, fontSize: 12, lineHeight: 16 },
  codeText: { color, fontFamily: CODE_FONT, fontSize: 13, lineHeight: 20 },
  chip: {
    alignSelf: 'flex-start',
    marginBottom: 10,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderWidth: 1,
    borderColor: rule,
    borderRadius: 10,
    backgroundColor: chip,
    color: sub,
    fontSize: 13,
    lineHeight: 18,
  },
});

/**
 * These hold just the difference from the surrounding text; size and colour come from the outer
 * Text.
 */
const INLINE: ReadonlyMap<string, TextStyle> = new Map([
  ['strong', { fontWeight: 'bold' }],
  ['em', { fontStyle: 'italic' }],
  ['s', { textDecorationLine: 'line-through' }],
]);

const headingStyle = (fontSize: number, lineHeight: number, tone: string = color): TextStyle => ({
  color: tone,
  fontSize,
  lineHeight,
  fontWeight: 'bold',
});
/**
 * From heading4 on the size equals that of body text, so only the weight sets these headings
 * apart, and for heading6 the muted colour too.
 */
const HEADINGS: ReadonlyMap<string, TextStyle> = new Map([
  ['heading1', headingStyle(21, 29)],
  ['heading2', headingStyle(19, 27)],
  ['heading3', headingStyle(17, 25)],
  ['heading4', headingStyle(16, 24)],
  ['heading5', headingStyle(16, 25)],
  ['heading6', headingStyle(16, 25, sub)],
]);
