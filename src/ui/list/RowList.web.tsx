import {
  type CSSProperties,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '../theme/scales';
import { DrawnRows, type DrawnState } from './drawnRows';
import { rowKeys } from './rowKeys';
import type { RowListProps } from './rowListTypes';
import { movedRange } from './rowRange';
import { type ListElements, ScrollKeeper } from './scrollKeeper';

export type { RowListHandle, RowListProps, ScrollMetrics } from './rowListTypes';

const NOTHING: DrawnState = { keys: [], range: { first: 0, end: 0 } };

function firstDrawn(
  keys: readonly string[],
  { beginsAtTop, initialRows }: Pick<RowListProps<unknown>, 'beginsAtTop' | 'initialRows'>,
): DrawnState {
  const range = beginsAtTop
    ? { first: 0, end: Math.min(keys.length, initialRows) }
    : movedRange(NOTHING.range, NOTHING.keys, keys);
  return { keys, range };
}

/**
 * Rows that grow at both ends and never move under the eyes of the reader. The list that the toolkit has for
 * browsers loses its place when rows come in above.
 */
export function RowList<Row>(props: RowListProps<Row>) {
  const { ref, rows, keyOf, renderRow, footer, column, leastHeight } = props;
  const keys = useMemo(() => rowKeys(rows, keyOf), [rows, keyOf]);
  // Kept from the start: rows that come in above are drawn once the reader gets near them.
  const [drawn, draw] = useState(() => firstDrawn(keys, props));
  const range = drawn.keys.length ? movedRange(drawn.range, drawn.keys, keys) : firstDrawn(keys, props).range;
  const latest = useRef({ props, keys, range });
  latest.current = { props, keys, range };

  const view = useRef<HTMLDivElement>(null);
  const content = useRef<View>(null);
  const box = useRef<HTMLDivElement>(null);
  const [{ keeper, drawnRows }] = useState(() => {
    const elements = (): ListElements | null =>
      view.current && box.current?.parentElement
        ? { view: view.current, content: box.current.parentElement, rows: box.current }
        : null;
    const keeper = new ScrollKeeper(elements, () => latest.current.props);
    return { keeper, drawnRows: new DrawnRows(elements, () => latest.current, draw, keeper) };
  });

  useImperativeHandle(
    ref,
    () => ({
      scrollTo: (offset, isGliding) => keeper.scrollTo(offset, isGliding),
      scrollToRow: drawnRows.scrollToRow,
      content: () => content.current,
    }),
    [keeper, drawnRows],
  );
  useLayoutEffect(drawnRows.afterLayout);
  useEffect(() => {
    const observer = new ResizeObserver(drawnRows.afterLayout);
    for (const element of [view.current, box.current?.parentElement]) {
      if (element) observer.observe(element);
    }
    return () => {
      observer.disconnect();
      drawnRows.stop();
    };
  }, [drawnRows]);

  const tops = drawnRows.tops(keys);
  const above = tops[range.first] ?? 0;
  const below = (tops.at(-1) ?? 0) - (tops[range.end] ?? 0);
  return (
    <div
      ref={view}
      onScroll={drawnRows.onScroll}
      onWheel={({ deltaY }) => deltaY < 0 && keeper.onPull()}
      onTouchMove={keeper.onPull}
      style={SCROLLER}
    >
      <View ref={content} style={[styles.content, column]}>
        <div ref={box} style={{ paddingTop: above, paddingBottom: below }}>
          {rows.slice(range.first, range.end).map((row, index) => (
            <div key={keys[range.first + index]} style={ROW}>
              {renderRow(row)}
            </div>
          ))}
        </div>
        {footer && <View style={styles.footer}>{footer}</View>}
      </View>
      {/* Beside the rows: what they need by themselves can still be measured. */}
      <div style={{ position: 'absolute', top: 0, width: 1, height: leastHeight }} />
    </div>
  );
}

const SCROLLER: CSSProperties = {
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
  overflowX: 'hidden',
  overflowY: 'auto',
  overscrollBehavior: 'contain',
  // The place is held by hand: twice would be once too often.
  overflowAnchor: 'none',
  scrollbarWidth: 'none',
};
const ROW: CSSProperties = { display: 'flex', flexDirection: 'column', paddingTop: space.lg };

const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingHorizontal: space.lg, paddingBottom: space.xl },
  footer: { paddingTop: space.lg },
});
