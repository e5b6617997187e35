import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import {
  FlatList,
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { nearestPage, settledPage } from './pagerPosition';
import { useArrowKeys } from './useArrowKeys';

type PageSize = { width: number; height: number };

type SwipePagerProps = {
  keys: readonly string[];
  index: number;
  onIndex: (index: number) => void;
  renderPage: (index: number, size: PageSize) => ReactNode;
  /** Disables swiping. */
  locked?: boolean;
  onMovingChange?: (moving: boolean) => void;
};

export function SwipePager({ keys, index, onIndex, renderPage, locked, onMovingChange }: SwipePagerProps) {
  const list = useRef<FlatList<string>>(null);
  const [size, setSize] = useState<PageSize>({ width: useWindowDimensions().width, height: 0 });
  const { width, height } = size;
  /** Changes while the list is still moving, before `index` does. */
  const [visiblePage, setVisiblePage] = useState(index);
  /** The page to which the last arrow key leads, because keys can be pressed faster than the list scrolls. */
  const targetPage = useRef(index);
  const latestIndex = useRef(index);
  latestIndex.current = index;
  const hasReachedPage = useRef(false);

  const returnToPage = useCallback(() => {
    hasReachedPage.current = false;
    list.current?.scrollToOffset({ offset: latestIndex.current * width, animated: false });
  }, [width]);
  useEffect(returnToPage, [returnToPage]);

  /** 0 until the pages are laid out. */
  const contentWidth = useRef(0);
  const handleContentSize = (newWidth: number) => {
    // Android scrolls before it lays out the new width, so the effect above stops where the narrower pages ended.
    if (contentWidth.current && contentWidth.current !== newWidth) returnToPage();
    contentWidth.current = newWidth;
  };

  useArrowKeys((step) => {
    const next = targetPage.current + step;
    if (locked || next < 0 || next >= keys.length) return;
    targetPage.current = next;
    list.current?.scrollToOffset({ offset: next * width, animated: true });
  });

  const handleLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    if (width > 0) setSize((now) => (now.width === width && now.height === height ? now : { width, height }));
  };
  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const offset = nativeEvent.contentOffset.x;
    // After opening or a rotation, the list first scrolls past other pages, which are ignored.
    hasReachedPage.current ||= Math.abs(offset - index * width) < width;
    if (!hasReachedPage.current) return;
    setVisiblePage(nearestPage(offset, width, keys.length));
    const page = settledPage(offset, width, keys.length);
    onMovingChange?.(page === null);
    if (page === null || page === index) return;
    targetPage.current = page;
    onIndex(page);
  };
  return (
    <View onLayout={handleLayout} style={styles.fill}>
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
          renderItem={({ index: page }) => (
            <View style={size}>{Math.abs(page - visiblePage) <= 1 && renderPage(page, size)}</View>
          )}
          getItemLayout={(_, page) => ({ length: width, offset: width * page, index: page })}
          initialScrollIndex={index}
          initialNumToRender={1}
          maxToRenderPerBatch={2}
          windowSize={3}
          removeClippedSubviews
          scrollEnabled={!locked}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={16}
          onContentSizeChange={handleContentSize}
          onScroll={handleScroll}
          onScrollEndDrag={handleScroll}
          onMomentumScrollEnd={handleScroll}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
