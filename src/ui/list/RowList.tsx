import { type RefObject, useCallback, useImperativeHandle, useMemo, useRef } from 'react';
import {
  FlatList,
  type ListRenderItem,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  type View,
} from 'react-native';
import { space } from '../theme/scales';
import { rowKeys } from './rowKeys';
import type { RowListProps, ScrollMetrics } from './rowListTypes';

export type { RowListHandle, RowListProps, ScrollMetrics } from './rowListTypes';

const KEEPS_PLACE = { minIndexForVisible: 0 };
/** The list needs so long to lay out rows around a place that it has never drawn. */
const SECOND_TRY_MS = 250;

const metricsOf = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): ScrollMetrics => ({
  offset: nativeEvent.contentOffset.y,
  content: nativeEvent.contentSize.height,
  viewport: nativeEvent.layoutMeasurement.height,
});

/** Rows that grow at both ends and never move under the eyes of the reader. */
export function RowList<Row>(props: RowListProps<Row>) {
  const { ref, rows, keyOf, renderRow, initialRows, footer, column } = props;
  const list = useRef<FlatList<Row>>(null);
  const content = useRef<View>(null);
  const wanted = useRef({ key: '', position: 0 });

  const keys = useMemo(() => rowKeys(rows, keyOf), [rows, keyOf]);
  const latest = useRef(props);
  latest.current = props;
  const jump = useCallback(() => {
    const { key, position } = wanted.current;
    const index = latest.current.rows.findIndex((row) => latest.current.keyOf(row) === key);
    if (index >= 0) list.current?.scrollToIndex({ index, viewPosition: position, animated: false });
    return index >= 0;
  }, []);

  useImperativeHandle(
    ref,
    () => ({
      scrollTo: (offset, animated = false) => list.current?.scrollToOffset({ offset, animated }),
      scrollToRow(key, position) {
        wanted.current = { key, position };
        return jump();
      },
      content: () => content.current,
    }),
    [jump],
  );
  const renderItem: ListRenderItem<Row> = useCallback(({ item }) => renderRow(item), [renderRow]);
  return (
    <FlatList
      ref={list}
      // The toolkit's types forget that there is nothing at first.
      innerViewRef={content as RefObject<View>}
      data={rows}
      renderItem={renderItem}
      keyExtractor={(row, index) => keys[index] ?? keyOf(row)}
      ListFooterComponent={footer || null}
      scrollsChildToFocus={props.scrollsToFocus}
      contentContainerStyle={[styles.content, column]}
      showsVerticalScrollIndicator={false}
      keyboardDismissMode="interactive"
      keyboardShouldPersistTaps="handled"
      maintainVisibleContentPosition={KEEPS_PLACE}
      removeClippedSubviews={false}
      initialNumToRender={initialRows}
      maxToRenderPerBatch={4}
      windowSize={7}
      scrollEventThrottle={16}
      onScroll={(event) => props.onScroll(metricsOf(event))}
      onScrollBeginDrag={props.onDragStart}
      onScrollEndDrag={(event) => props.onScrollSettled(metricsOf(event))}
      onMomentumScrollEnd={(event) => props.onScrollSettled(metricsOf(event))}
      onLayout={({ nativeEvent }) => props.onViewportHeight(nativeEvent.layout.height)}
      onContentSizeChange={(_, height) => props.onContentHeight(height)}
      onScrollToIndexFailed={({ index, averageItemLength }) => {
        list.current?.scrollToOffset({ offset: averageItemLength * index, animated: false });
        setTimeout(jump, SECOND_TRY_MS);
      }}
    />
  );
}

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    paddingHorizontal: space.lg,
    paddingTop: space.lg,
    paddingBottom: space.xl,
    gap: space.lg,
  },
});
