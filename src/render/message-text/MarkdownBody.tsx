import { useMemo } from 'react';
import { View } from 'react-native';
import { MessageTextSelection } from '@/render/selectable-text/MessageTextSelection';
import { MarkdownTreeView } from './MarkdownTreeView';
import { markdownBlocks, markdownWriter } from './markdownBlocks';
import { ChipContext, DrawingProvider, type MarkdownBodyProps } from './markdownDrawing';

/** Uses as few native text views as possible, because a selection can't extend beyond one of them. */
export function MarkdownBody({
  elements,
  chipsOf,
  styles,
  rules,
  selectable,
  onLinkPress,
}: MarkdownBodyProps) {
  const drawing = useMemo(
    () => ({ styles, rules, selectable, onLinkPress }),
    [styles, rules, selectable, onLinkPress],
  );
  const write = useMemo(() => markdownWriter(chipsOf), [chipsOf]);
  const { marginBottom } = styles.body ?? {};
  return (
    <DrawingProvider value={drawing}>
      <ChipContext value={chipsOf}>
        <View style={{ marginBottom }}>
          {markdownBlocks(elements, write).map((block) =>
            'element' in block ? (
              <MarkdownTreeView key={block.key} element={block.element} textStyles={styles} />
            ) : (
              <MessageTextSelection
                key={block.key}
                markdown={block.markdown}
                styles={styles}
                selectable={selectable}
                onLinkPress={onLinkPress}
              />
            ),
          )}
        </View>
      </ChipContext>
    </DrawingProvider>
  );
}
