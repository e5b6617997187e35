import { type ReactNode, useEffect, useRef, useState } from 'react';
import {
  FlatList,
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { nearestPage, settledPage } from './pagerPlace';
import { useArrowKeys } from './useArrowKeys';

type PageSize = { width: number; height: number };

type SwipePagerProps = {
  keys: readonly string[];
  index: number;
  onIndex: (index: number) => void;
  renderPage: (index: number, size: PageSize) => ReactNode;
  locked?: boolean;
  onMoving?: (moving: boolean) => void;
};

export function SwipePager({ keys, index, onIndex, renderPage, locked, onMoving }: SwipePagerProps) {
  const list = useRef<FlatList<string>>(null);
  const [size, setSize] = useState<PageSize>({ width: useWindowDimensions().width, height: 0 });
  const { width, height } = size;
  const [nearest, setNearest] = useState(index);
  /** The page to which the last arrow key leads, because keys can be pressed faster than the list scrolls. */
  const goal = useRef(index);
  const current = useRef(index);
  current.current = index;
  const arrived = useRef(false);

  useEffect(() => {
    arrived.current = false;
    list.current?.scrollToOffset({ offset: current.current * width, animated: false });
  }, [width]);

  useArrowKeys((step) => {
    const next = goal.current + step;
    if (locked || next < 0 || next >= keys.length) return;
    goal.current = next;
    list.current?.scrollToOffset({ offset: next * width, animated: true });
  });

  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    if (width > 0) setSize((now) => (now.width === width && now.height === height ? now : { width, height }));
  };
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const offset = nativeEvent.contentOffset.x;
    // After opening or a rotation, the list first scrolls past other pages, which are ignored.
    arrived.current ||= Math.abs(offset - index * width) < width;
    if (!arrived.current) return;
    setNearest(nearestPage(offset, width, keys.length));
    const page = settledPage(offset, width, keys.length);
    onMoving?.(page === null);
    if (page === null || page === index) return;
    goal.current = page;
    onIndex(page);
  };
  return (
    <View onLayout={measure} style={styles.fill}>
      {height > 0 && (
        <FlatList
          ref={list}
          tabIndex={0}
          horizontal
          pagingEnabled
          data={keys}
          keyExtractor={(key) => key}
          extraData={renderPage}
          // FlatList always keeps its initial page mounted, so pages out of sight are emptied here.
          renderItem={({ index: place }) => (
            <View style={size}>{Math.abs(place - nearest) <= 1 && renderPage(place, size)}</View>
          )}
          getItemLayout={(_, place) => ({ length: width, offset: width * place, index: place })}
          initialScrollIndex={index}
          initialNumToRender={1}
          maxToRenderPerBatch={2}
          windowSize={3}
          removeClippedSubviews
          scrollEnabled={!locked}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={follow}
          onScrollEndDrag={follow}
          onMomentumScrollEnd={follow}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
