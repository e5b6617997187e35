import { memo, use, useMemo } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { PlainCode } from '@/render/code/PlainCode';
import {
  containsPicture,
  type MarkdownElement,
  makeElement,
  shownNumber,
  splitAtPictures,
  textElement,
} from '@/render/markdown/markdownElement';
import { alignedStyle, type MarkdownStyles, stylesWithin } from '@/render/markdown/markdownStyles';
import { MessageTextSelection } from '@/render/selectable-text/MessageTextSelection';
import { space } from '@/ui/theme/scales';
import { MarkdownTable } from './MarkdownTable';
import { markdownBlocks, markdownWriter } from './markdownBlocks';
import { ChipContext, useMarkdownDrawing } from './markdownDrawing';

const MARKS: ReadonlySet<string> = new Set(['strong', 'em', 's']);

type ElementProps = {
  element: MarkdownElement;
  textStyles: MarkdownStyles;
};

/** Renders elements that a native text can't contain: code, tables, pictures, and everything around them. */
export const MarkdownTreeView = memo(({ element, textStyles }: ElementProps) => {
  const { styles, rules } = useMarkdownDrawing();
  const { type, content, attributes, children } = element;
  const elementStyle = styles[type] && alignedStyle(styles[type], attributes.align);
  const innerStyles = elementStyle ? stylesWithin(textStyles, elementStyle) : textStyles;
  const draw = (child: MarkdownElement) => (
    <MarkdownTreeView key={child.key} element={child} textStyles={innerStyles} />
  );
  const rule = rules[type];
  if (rule) return rule(element);
  if (MARKS.has(type) && containsPicture(element)) {
    const pieces = makeElement('textgroup', 0, { children: splitAtPictures(element) });
    return <TextGroup element={pieces} textStyles={textStyles} />;
  }

  switch (type) {
    case 'textgroup':
      return <TextGroup element={element} textStyles={textStyles} />;
    case 'bullet_list':
    case 'ordered_list':
      return (
        <View style={spaceAround(elementStyle)} role="list">
          {children.map((item, index) => (
            <View key={item.key} style={layout.item} role="listitem">
              <TextGroup
                element={textElement(type === 'bullet_list' ? '•' : `${shownNumber(element, index)}.`)}
                textStyles={innerStyles}
              />
              <View style={layout.itemBody}>{item.children.map(draw)}</View>
            </View>
          ))}
        </View>
      );
    case 'blockquote':
      return <View style={[elementStyle, layout.quote]}>{children.map(draw)}</View>;
    case 'hr':
      return <View style={elementStyle} />;
    case 'fence':
    case 'code_block':
      return <PlainCode code={content} />;
    case 'table':
      return <MarkdownTable table={element} drawCell={draw} />;
    case 'th':
    case 'td':
      return children.map(draw);
    case 'image':
      // Replies have a rule that draws pictures. Other texts show the description.
      return <TextGroup element={textElement(attributes.alt ?? '')} textStyles={textStyles} />;
    default:
      return <View style={spaceAround(elementStyle)}>{children.map(draw)}</View>;
  }
});

function TextGroup({ element, textStyles }: ElementProps) {
  const { selectable, onLinkPress } = useMarkdownDrawing();
  const chipsOf = use(ChipContext);
  const write = useMemo(() => markdownWriter(chipsOf), [chipsOf]);
  const parts = element.type === 'textgroup' ? element.children : [element];
  return (
    <View style={layout.group}>
      {markdownBlocks(parts, write).map((block) =>
        'element' in block ? (
          <MarkdownTreeView key={block.key} element={block.element} textStyles={textStyles} />
        ) : (
          <MessageTextSelection
            key={block.key}
            markdown={block.markdown}
            styles={stylesWithin(textStyles)}
            selectable={selectable}
            onLinkPress={onLinkPress}
          />
        ),
      )}
    </View>
  );
}

const spaceAround = ({ marginTop, marginBottom }: ViewStyle = {}): ViewStyle => ({ marginTop, marginBottom });

const layout = StyleSheet.create({
  group: { flexShrink: 1, minWidth: 0 },
  item: { flexDirection: 'row', gap: space.sm, marginBottom: space.xs },
  itemBody: { flex: 1, minWidth: 0, gap: space.xs },
  quote: { paddingVertical: space.sm, paddingHorizontal: space.md },
});
