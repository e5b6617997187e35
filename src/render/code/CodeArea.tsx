import { useRef, useState } from 'react';
import { type GestureResponderEvent, ScrollView, StyleSheet, View } from 'react-native';
import { createEndFollower } from '@/ui/list/endFollower';
import { noteTextTouch } from '../selectable-text/textTouch';
import { CODE_HEIGHT, NEAR_END } from './codeWindow';
import { HighlightedCode, type HighlightedCodeProps } from './HighlightedCode';

export type CodeAreaProps = Omit<HighlightedCodeProps, 'style'>;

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
  return (
    <View onTouchStart={touch} onTouchMove={keepToItself} onTouchEnd={lift} onTouchCancel={lift}>
      <ScrollView
        ref={scroller}
        style={styles.window}
        nestedScrollEnabled
        scrollEventThrottle={16}
        onScroll={({ nativeEvent: { contentSize, contentOffset, layoutMeasurement } }) => {
          end.noteScroll(contentOffset.y, contentSize.height - contentOffset.y - layoutMeasurement.height);
        }}
        onContentSizeChange={() => {
          // Finished code is read from its beginning.
          if (shown.current && end.follows()) scroller.current?.scrollToEnd({ animated: false });
          shown.current = true;
        }}
      >
        <ScrollView horizontal nestedScrollEnabled contentContainerStyle={styles.content}>
          <HighlightedCode {...props} />
        </ScrollView>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({ window: { maxHeight: CODE_HEIGHT }, content: { minWidth: '100%' } });
