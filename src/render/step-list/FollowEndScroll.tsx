import { type ReactNode, useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { ScrollView } from 'react-native';
import { createEndFollower } from '@/ui/list/endFollower';

/** Distance from the end, in points, within which the box keeps scrolling with new text. */
const NEAR_END = 24;

type FollowEndScrollProps = {
  maxHeight: number;
  follows: boolean;
  children: ReactNode;
};

export function FollowEndScroll({ maxHeight, follows, children }: FollowEndScrollProps) {
  const box = useRef<ScrollView>(null);
  const [end] = useState(() => createEndFollower(NEAR_END));

  const noteScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
    end.noteScroll(contentOffset.y, contentSize.height - contentOffset.y - layoutMeasurement.height);
  };
  return (
    <ScrollView
      ref={box}
      tabIndex={0}
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
      style={{ maxHeight, flexGrow: 0 }}
      scrollEventThrottle={16}
      onScroll={noteScroll}
      onContentSizeChange={() => {
        if (follows && end.follows()) box.current?.scrollToEnd({ animated: false });
      }}
    >
      {children}
    </ScrollView>
  );
}
