import { useMemo, useRef, useState } from 'react';
import { Animated, type GestureResponderEvent, ScrollView, StyleSheet, View } from 'react-native';
import { createEndFollower } from '@/ui/list/endFollower';
import { noteTextTouch } from '../selectable-text/textTouch';
import { CodeTexts } from './CodeTexts';
import { CODE_HEIGHT, NEAR_END } from './codeWindow';
import type { HighlightedCodeProps } from './HighlightedCode';
import { CODE_PADDING, MoreBelow } from './MoreSign';
import { LINES_OF_TEXT } from './textsOfCode';

export type CodeAreaProps = Omit<HighlightedCodeProps, 'style'>;

/** Of a whole text of code, in the smallest letters. */
const LOWEST_TEXT = LINES_OF_TEXT * 14;

const keepToItself = (event: GestureResponderEvent) => event.stopPropagation();
const touch = (event: GestureResponderEvent) => {
  keepToItself(event);
  noteTextTouch(true);
};
const lift = () => noteTextTouch(false);

/** Code in a window of limited height. It follows the end of code that grows, until the user scrolls up. */
export function CodeArea(props: CodeAreaProps) {
  const scroller = useRef<ScrollView>(null);
  const [end] = useState(() => createEndFollower(NEAR_END));
  const shown = useRef(false);
  const [coloured, setColoured] = useState(1);
  const [left] = useState(() => new Animated.Value(0));
  const [width, setWidth] = useState(0);
  const sight = useMemo(() => ({ left, width }), [left, width]);
  const top = useRef(0);
  const [hasMoreBelow, setMoreBelow] = useState(false);
  return (
    <View onTouchStart={touch} onTouchMove={keepToItself} onTouchEnd={lift} onTouchCancel={lift}>
      <ScrollView
        ref={scroller}
        style={styles.window}
        nestedScrollEnabled
        scrollEventThrottle={16}
        onScroll={({ nativeEvent: { contentSize, contentOffset, layoutMeasurement } }) => {
          const rest = contentSize.height - contentOffset.y - layoutMeasurement.height;
          end.noteScroll(contentOffset.y, rest);
          top.current = contentOffset.y;
          setMoreBelow(rest > CODE_PADDING);
          const soonInSight = Math.ceil((contentOffset.y + 2 * CODE_HEIGHT) / LOWEST_TEXT);
          setColoured((before) => Math.max(before, soonInSight));
        }}
        onContentSizeChange={(_, height) => {
          setMoreBelow(height - top.current - CODE_HEIGHT > CODE_PADDING);
          // Finished code is read from its beginning.
          if (shown.current && end.follows()) scroller.current?.scrollToEnd({ animated: false });
          shown.current = true;
        }}
      >
        <Animated.ScrollView
          horizontal
          nestedScrollEnabled
          contentContainerStyle={styles.content}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          onScroll={Animated.event([{ nativeEvent: { contentOffset: { x: left } } }], {
            useNativeDriver: true,
          })}
        >
          <CodeTexts {...props} coloured={coloured} sight={sight} />
        </Animated.ScrollView>
      </ScrollView>
      {hasMoreBelow && <MoreBelow />}
    </View>
  );
}

const styles = StyleSheet.create({ window: { maxHeight: CODE_HEIGHT }, content: { minWidth: '100%' } });
