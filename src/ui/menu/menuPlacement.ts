/** In window coordinates: the rectangle of a button, or the point of a touch. */
export type MenuAnchor = { x: number; y: number; w?: number; h?: number };
export type MenuAlign = 'start' | 'end';

type MenuWindow = { width: number; height: number; top: number; bottom: number };

type PopoverPlace = {
  left: number;
  top: number;
  width: number;
  /** The corner next to the anchor, from which the popover grows. */
  origin: { horizontal: 'left' | 'right'; vertical: 'top' | 'bottom' };
};

export const POPOVER_ROW_HEIGHT = 48;
const POPOVER_WIDTH = 224;
const MIN_LIST_HEIGHT = 46;
const GAP = 8;
const MARGIN = 16;

type PressEvent = { nativeEvent: { pageX?: number; pageY?: number }; currentTarget?: unknown };
type Measurable = { getBoundingClientRect(): { x: number; y: number; width: number; height: number } };

const isMeasurable = (target: unknown): target is Measurable =>
  typeof target === 'object' &&
  target !== null &&
  'getBoundingClientRect' in target &&
  typeof target.getBoundingClientRect === 'function';

/** The pressed button's rectangle, or the touched point: in a long press, `currentTarget` is already null. */
export function anchorFromEvent({ nativeEvent, currentTarget }: PressEvent): MenuAnchor | null {
  if (isMeasurable(currentTarget)) {
    const { x, y, width, height } = currentTarget.getBoundingClientRect();
    return { x, y, w: width, h: height };
  }
  const { pageX, pageY } = nativeEvent;
  return pageX && pageY ? { x: pageX, y: pageY } : null;
}

export const popoverListLimit = ({ height, top, bottom }: MenuWindow) =>
  Math.max(MIN_LIST_HEIGHT, height - top - bottom - 2 * MARGIN);

export const expectedPopoverHeight = (itemCount: number, fontScale: number) =>
  (itemCount * POPOVER_ROW_HEIGHT + 2 * GAP) * Math.max(1, fontScale);

/** Below the anchor if there is room, otherwise above it, otherwise as low as possible. */
export function placePopover(
  anchor: MenuAnchor,
  align: MenuAlign | undefined,
  window: MenuWindow,
  popoverHeight: number,
): PopoverPlace {
  const { x, y, w = 0, h = 0 } = anchor;
  const width = Math.min(POPOVER_WIDTH, window.width - 2 * MARGIN);
  const height = Math.min(popoverListLimit(window), popoverHeight);
  const minTop = window.top + MARGIN;
  const maxBottom = window.height - window.bottom - MARGIN;

  const atEnd = w > 0 && (align === 'end' || (align !== 'start' && x + w / 2 > window.width / 2));
  const left = Math.min(window.width - width - MARGIN, Math.max(MARGIN, atEnd ? x + w - width : x));

  const below = y + h + GAP;
  const above = y - GAP - height;
  const opensDown = below + height <= maxBottom;
  const top = opensDown ? below : above >= minTop ? above : Math.max(minTop, maxBottom - height);

  return {
    left,
    top,
    width,
    origin: { horizontal: atEnd ? 'right' : 'left', vertical: opensDown ? 'top' : 'bottom' },
  };
}
