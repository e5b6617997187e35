import { movedBy, type ReadingPlace, readingPlace } from './readingPlace';
import type { RowListProps, ScrollMetrics } from './rowListTypes';

const REST_MS = 120;
const GLIDE_MS = 450;
/** On a busy device. */
const LONGEST_GLIDE_MS = 3000;
/** Without a hand on it, a view moves so far by itself while the field below it is measured. */
const TWITCH_PX = 8;
const HAND_MS = 1000;

export type ScrollListener = Pick<
  RowListProps<never>,
  'onScroll' | 'onViewportHeight' | 'onContentHeight' | 'onDragStart' | 'onScrollSettled'
>;
export type ListElements = { view: HTMLElement; content: HTMLElement; rows: HTMLElement };

const metricsOf = (view: Element): ScrollMetrics => ({
  offset: view.scrollTop,
  content: view.scrollHeight,
  viewport: view.clientHeight,
});

/** Holds the reader's line in a browser, and tells the reader's own scrolling from all other. */
export class ScrollKeeper {
  private place: ReadingPlace = [];
  /** Where the view stands unless the reader has moved it. */
  private offset = 0;
  private viewport = 0;
  private contentHeight = 0;
  /** The same, unless the list keeps more room than they need. */
  private rowsHeight = 0;
  /** A covered page has no size, and forgets where it stood. */
  private isCovered = false;
  private isReaders = false;
  private glide = { begunAt: 0, to: 0 };
  private pulledAt = 0;
  private rest: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly elements: () => ListElements | null,
    private readonly listener: () => ScrollListener,
  ) {}

  scrollTo(offset: number, isGliding = false) {
    const found = this.elements();
    if (!found) return;
    this.glide = { begunAt: isGliding ? Date.now() : this.glide.begunAt, to: offset };
    found.view.scrollTo({ top: offset, behavior: isGliding ? 'smooth' : 'instant' });
    this.note(found);
  }

  /** To be called whenever something was laid out anew, before it is painted. */
  afterLayout() {
    const found = this.elements();
    if (!found) return;
    const { view, content } = found;
    if (!view.clientHeight) {
      this.isCovered = true;
      return;
    }
    if (this.isCovered) view.scrollTop = this.offset;
    this.isCovered = false;
    const moved = movedBy(this.place, content);
    if (Math.abs(moved) >= 0.5) view.scrollTop += moved;
    this.note(found);

    const { onViewportHeight, onContentHeight } = this.listener();
    if (view.clientHeight !== this.viewport) {
      this.viewport = view.clientHeight;
      onViewportHeight(this.viewport);
    }
    if (view.scrollHeight !== this.contentHeight || content.clientHeight !== this.rowsHeight) {
      this.contentHeight = view.scrollHeight;
      this.rowsHeight = content.clientHeight;
      onContentHeight(this.contentHeight);
    }
  }

  readonly onScroll = () => {
    const found = this.elements();
    if (!found?.view.clientHeight) return;
    const { scrollTop, scrollHeight, clientHeight } = found.view;
    const isPulled = Date.now() - this.pulledAt < HAND_MS;
    // A view that grows at the end of its rows goes back by as much.
    const expected = Math.min(this.offset, scrollHeight - clientHeight);
    const isMoved = Math.abs(scrollTop - expected) > (isPulled ? 1 : TWITCH_PX);
    if (isMoved && !this.isReaders && !this.isGliding(scrollTop)) {
      this.isReaders = true;
      this.listener().onDragStart();
    }
    this.note(found);
    this.listener().onScroll(metricsOf(found.view));
    this.restLater();
  };

  /** At its upper end the view doesn't scroll, but the reader has asked for more. */
  readonly onPull = () => {
    this.pulledAt = Date.now();
    const view = this.elements()?.view;
    if (!view || view.scrollTop > 0) return;
    if (!this.isReaders) {
      this.isReaders = true;
      this.listener().onDragStart();
    }
    this.restLater();
  };

  /** Its usual time may be over before anything of it was seen. */
  private isGliding(scrollTop: number): boolean {
    const { begunAt, to } = this.glide;
    const lasts = Date.now() - begunAt;
    if (lasts <= GLIDE_MS) return true;
    const isNearer = Math.abs(to - scrollTop) < Math.abs(to - this.offset);
    return isNearer && lasts < LONGEST_GLIDE_MS && this.pulledAt < begunAt;
  }

  stop() {
    clearTimeout(this.rest);
  }

  private restLater() {
    clearTimeout(this.rest);
    this.rest = setTimeout(() => this.settle(), REST_MS);
  }

  private settle() {
    const view = this.elements()?.view;
    if (!view || !this.isReaders) return;
    this.isReaders = false;
    this.listener().onScrollSettled(metricsOf(view));
  }

  private note({ view, content, rows }: ListElements) {
    this.offset = view.scrollTop;
    this.place = readingPlace(rows, content, view.getBoundingClientRect().top);
  }
}
