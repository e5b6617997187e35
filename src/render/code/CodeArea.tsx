import { useRef, useState } from 'react';
import { type GestureResponderEvent, ScrollView, StyleSheet, View } from 'react-native';
import { createEndFollower } from '@/ui/list/endFollower';
import { noteTextTouch } from '../selectable-text/textTouch';
import { ChunkedCode } from './ChunkedCode';
import { LINES_PER_CHUNK } from './codeChunks';
import { CODE_HEIGHT, NEAR_END } from './codeWindow';
import type { HighlightedCodeProps } from './HighlightedCode';

export type CodeAreaProps = Omit<HighlightedCodeProps, 'style'>;

const MIN_CHUNK_HEIGHT = LINES_PER_CHUNK * 14;

const keepToItself = (event: GestureResponderEvent) => event.stopPropagation();
const touch = (event: GestureResponderEvent) => {
  keepToItself(event);
  noteTextTouch(true);
};
const lift = () => noteTextTouch(false);

export function CodeArea(props: CodeAreaProps) {
  const scroller = useRef<ScrollView>(null);
  const [end] = useState(() => createEndFollower(NEAR_END));
  const shown = useRef(false);
  const [highlightedChunks, setHighlightedChunks] = useState(1);
  return (
    <View onTouchStart={touch} onTouchMove={keepToItself} onTouchEnd={lift} onTouchCancel={lift}>
      <ScrollView
        ref={scroller}
        style={styles.window}
        nestedScrollEnabled
        scrollEventThrottle={16}
        onScroll={({ nativeEvent: { contentSize, contentOffset, layoutMeasurement } }) => {
          end.noteScroll(contentOffset.y, contentSize.height - contentOffset.y - layoutMeasurement.height);
          const soonVisible = Math.ceil((contentOffset.y + 2 * CODE_HEIGHT) / MIN_CHUNK_HEIGHT);
          setHighlightedChunks((before) => Math.max(before, soonVisible));
        }}
        onContentSizeChange={() => {
          // The first layout doesn't scroll, so that finished code is shown from its beginning.
          if (shown.current && end.follows()) scroller.current?.scrollToEnd({ animated: false });
          shown.current = true;
        }}
      >
        <ScrollView horizontal nestedScrollEnabled contentContainerStyle={styles.content}>
          <ChunkedCode {...props} highlightedChunks={highlightedChunks} />
        </ScrollView>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({ window: { maxHeight: CODE_HEIGHT }, content: { minWidth: '100%' } });
