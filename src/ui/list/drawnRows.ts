import type { RowListProps } from './rowListTypes';
import { type RowRange, rowTops, withRowsAhead, withSeenRows } from './rowRange';
import type { ListElements, ScrollKeeper } from './scrollKeeper';

/** Of a row that was never drawn. */
const USUAL_HEIGHT = 120;

export type DrawnState = { readonly keys: readonly string[]; readonly range: RowRange };

type ShownList = DrawnState & { readonly props: Pick<RowListProps<never>, 'drawsAhead'> };

/** Draws the rows near the view of a browser's list, and keeps room for all others. */
export class DrawnRows {
  private readonly heights = new Map<string, number>();
  /** Counted once for all who ask between two changes: a list may have ten thousand rows. */
  private counted: { keys: readonly string[]; tops: readonly number[] } | null = null;
  private width = 0;
  private frame = 0;
  private wanted: { key: string; position: number } | null = null;

  constructor(
    private readonly elements: () => ListElements | null,
    private readonly now: () => ShownList,
    private readonly draw: (next: DrawnState) => void,
    private readonly keeper: ScrollKeeper,
  ) {}

  tops(keys: readonly string[]): readonly number[] {
    if (this.counted?.keys !== keys) {
      this.counted = { keys, tops: rowTops(keys.map((key) => this.heights.get(key) ?? USUAL_HEIGHT)) };
    }
    return this.counted.tops;
  }

  /** To be called whenever something was laid out anew, before it is painted. */
  readonly afterLayout = () => {
    const found = this.elements();
    if (!found) return;
    if (found.view.clientHeight) this.measure(found);
    this.keeper.afterLayout();
    this.goToWanted(found);
    this.drawMore();
  };

  readonly onScroll = () => {
    this.keeper.onScroll();
    this.drawMore();
  };

  readonly scrollToRow = (key: string, position: number): boolean => {
    const { keys, range } = this.now();
    const place = keys.indexOf(key);
    if (place < 0) return false;
    this.wanted = { key, position };
    if (place >= range.first && place < range.end) this.afterLayout();
    else this.draw({ keys, range: { first: place, end: place + 1 } });
    return true;
  };

  stop() {
    cancelAnimationFrame(this.frame);
    this.keeper.stop();
  }

  private measure({ view, rows }: ListElements) {
    const { keys, range } = this.now();
    // In another width every row has another height.
    if (view.clientWidth !== this.width) {
      this.heights.clear();
      this.counted = null;
    }
    this.width = view.clientWidth;
    [...rows.children].forEach((row, index) => {
      const key = keys[range.first + index];
      const { height } = row.getBoundingClientRect();
      if (key === undefined || this.heights.get(key) === height) return;
      this.heights.set(key, height);
      this.counted = null;
    });
  }

  private goToWanted({ view, content, rows }: ListElements) {
    if (!this.wanted) return;
    const { keys, range } = this.now();
    const row = rows.children[keys.indexOf(this.wanted.key) - range.first];
    if (!row) return;
    const { top, height } = row.getBoundingClientRect();
    const free = Math.max(0, view.clientHeight - height);
    const offset = top - content.getBoundingClientRect().top - this.wanted.position * free;
    this.wanted = null;
    this.keeper.scrollTo(offset);
  }

  /** What is seen at once, and a little ahead with each frame. */
  private drawMore() {
    const found = this.elements();
    if (!found?.view.clientHeight || this.wanted) return;
    const sight = { top: found.view.scrollTop - found.rows.offsetTop, height: found.view.clientHeight };
    const { keys, range, props } = this.now();
    const tops = this.tops(keys);
    const seen = withSeenRows(range, tops, sight);
    cancelAnimationFrame(this.frame);
    if (seen !== range) return this.draw({ keys, range: seen });
    if (props.drawsAhead === false) return;
    const ahead = withRowsAhead(range, tops, sight);
    if (ahead !== range) this.frame = requestAnimationFrame(() => this.draw({ keys, range: ahead }));
  }
}
