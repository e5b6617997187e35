import {
  type CSSProperties,
  memo,
  type ReactElement,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useMemo,
  useRef,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '../theme/scales';
import { rowKeys } from './rowKeys';
import type { RowListProps, ScrollMetrics } from './rowListTypes';

export type { RowListHandle, RowListProps, ScrollMetrics } from './rowListTypes';

/** The newest rows are rendered at once, the others when they come near the visible area. */
const ROWS_AT_ONCE = 20;

const ESTIMATED_HEIGHT = 136;
const SCROLL_END_MS = 120;

const metricsOf = (view: Element): ScrollMetrics => ({
  offset: view.scrollTop,
  content: view.scrollHeight,
  viewport: view.clientHeight,
});

/**
 * A plain column of all rows. When rows above are added or grow, the browser's scroll anchoring keeps the
 * visible ones in place.
 */
export function RowList<Row>(props: RowListProps<Row>) {
  const { ref, rows, keyOf, renderRow, header, footer, column, minContentHeight } = props;
  const keys = useMemo(() => rowKeys(rows, keyOf), [rows, keyOf]);
  const view = useRef<HTMLDivElement>(null);
  const content = useRef<View>(null);
  /** The row that stays at this position until the user scrolls. 0 is the top of the visible area, 1 the bottom. */
  const anchorRow = useRef<{ key: string; position: number } | null>(null);
  const isUserScrolling = useRef(false);

  const scrollToAnchorRow = (): boolean => {
    if (!anchorRow.current) return false;
    const { key, position } = anchorRow.current;
    const elements = content.current instanceof Element ? [...content.current.children] : [];
    const row = elements.slice(header ? 1 : 0)[keys.indexOf(key)]?.getBoundingClientRect();
    const frame = view.current?.getBoundingClientRect();
    if (!row || !frame) return false;
    const freeHeight = Math.max(0, frame.height - row.height);
    view.current?.scrollBy({ top: row.top - frame.top - position * freeHeight, behavior: 'instant' });
    return true;
  };
  useImperativeHandle(ref, () => ({
    scrollTo(top, animated) {
      anchorRow.current = null;
      view.current?.scrollTo({ top, behavior: animated ? 'smooth' : 'instant' });
    },
    scrollToRow(key, position) {
      anchorRow.current = { key, position };
      return scrollToAnchorRow();
    },
    content: () => content.current,
  }));

  const noteSizes = useEffectEvent(() => {
    // A covered page has no size.
    if (!view.current?.clientHeight) return;
    props.onViewportHeight(view.current.clientHeight);
    props.onContentHeight(view.current.scrollHeight);
    // Rendering the rows around it may have moved it.
    scrollToAnchorRow();
  });
  useEffect(() => {
    const observer = new ResizeObserver(() => noteSizes());
    for (const element of [view.current, ...(view.current?.children ?? [])]) {
      if (element) observer.observe(element);
    }
    return () => observer.disconnect();
  }, []);

  const settleTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const settleLater = () => {
    clearTimeout(settleTimer.current);
    settleTimer.current = setTimeout(() => {
      isUserScrolling.current = false;
      if (view.current) props.onScrollSettled(metricsOf(view.current));
    }, SCROLL_END_MS);
  };
  const beginUserScroll = () => {
    anchorRow.current = null;
    settleLater();
    if (isUserScrolling.current) return;
    isUserScrolling.current = true;
    props.onDragStart();
  };
  return (
    <div
      ref={view}
      // Focusable, so that the arrow keys scroll it.
      tabIndex={0}
      onKeyDown={({ target, currentTarget }) => target === currentTarget && beginUserScroll()}
      onWheel={beginUserScroll}
      onTouchMove={beginUserScroll}
      onScroll={({ currentTarget }) => {
        // Browsers don't anchor the scroll position at offset 0.
        if (!currentTarget.scrollTop) currentTarget.scrollTop = 1;
        if (isUserScrolling.current) settleLater();
        props.onScroll(metricsOf(currentTarget));
      }}
      style={SCROLLER}
    >
      <View ref={content} style={[styles.content, column]}>
        {header && <div style={HEADER}>{header}</div>}
        {rows.map((row, index) => (
          <LazyRow
            key={keys[index]}
            row={row}
            renderRow={renderRow}
            isNewest={index >= rows.length - ROWS_AT_ONCE}
          />
        ))}
        {footer && <View style={styles.row}>{footer}</View>}
      </View>
      {/* Makes the scrollable area at least this high. */}
      <div style={{ position: 'absolute', top: 0, width: 1, height: minContentHeight }} />
    </div>
  );
}

type LazyRowProps<Row> = { row: Row; renderRow: (row: Row) => ReactElement; isNewest: boolean };

/** Renders its content only near the visible area: a chat may have 5,000 messages. */
const LazyRow = memo(LazyContent) as typeof LazyContent;

function LazyContent<Row>({ row, renderRow, isNewest }: LazyRowProps<Row>) {
  const containerRef = useRef<View>(null);
  /** Null while the content is rendered. */
  const [height, setHeight] = useState(isNewest ? null : ESTIMATED_HEIGHT);
  useEffect(() => {
    if (!(containerRef.current instanceof Element)) return;
    const updateHeight = (changes: IntersectionObserverEntry[]) => {
      const entry = changes.at(-1);
      // A covered page has no size.
      if (entry?.boundingClientRect.height)
        setHeight(entry.isIntersecting ? null : entry.boundingClientRect.height);
    };
    const root = containerRef.current.parentElement?.parentElement;
    const observer = new IntersectionObserver(updateHeight, { root, rootMargin: '200%' });
    observer.observe(containerRef.current);
    return () => observer.disconnect();
  }, []);
  return (
    <View ref={containerRef} style={[styles.row, height !== null && { height }]}>
      {height === null && renderRow(row)}
    </View>
  );
}

const SCROLLER: CSSProperties = {
  position: 'relative',
  flex: 1,
  minHeight: 0,
  overflowX: 'hidden',
  overflowY: 'auto',
  overscrollBehavior: 'contain',
  scrollbarWidth: 'none',
};

/** Rows are added below the header, so the browser must keep the row after it in place. */
const HEADER: CSSProperties = { overflowAnchor: 'none', paddingTop: space.lg };

const styles = StyleSheet.create({
  content: { marginHorizontal: 'auto', paddingHorizontal: space.lg, paddingBottom: space.xl },
  row: { paddingTop: space.lg },
});
