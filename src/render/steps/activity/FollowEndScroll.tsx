import { type ReactNode, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { ScrollView } from 'react-native';

/** So near to the end, somebody still reads along. */
const NEAR_END = 24;

type FollowEndScrollProps = {
  maxHeight: number;
  /** Text is still being added. */
  follows: boolean;
  children: ReactNode;
};

/** A low box for a long text. While that grows its end stays in sight, until the user scrolls away from it. */
export function FollowEndScroll({ maxHeight, follows, children }: FollowEndScrollProps) {
  const box = useRef<ScrollView>(null);
  const atEnd = useRef(true);

  const noteScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
    atEnd.current = contentOffset.y + layoutMeasurement.height >= contentSize.height - NEAR_END;
  };
  return (
    <ScrollView
      ref={box}
      nestedScrollEnabled
      style={{ maxHeight, flexGrow: 0 }}
      scrollEventThrottle={16}
      onScroll={noteScroll}
      onContentSizeChange={() => {
        if (follows && atEnd.current) box.current?.scrollToEnd({ animated: false });
      }}
    >
      {children}
    </ScrollView>
  );
}
