export const PIN_TOP_MARGIN = 12;
/** Spare space in points, because the keyboard's height is only an estimate. */
export const PIN_PLAN_SLACK = 64;
const STEER_MARGIN = { most: 128, ofView: 0.22 };
/** A tall message is scrolled up until it ends at this part of the view, so that its reply is visible below. */
const TALL_ROW_ENDS_AT = 0.45;

/** Height of the timestamp above a message, which is either completely hidden or not at all. */
const TIME_HEIGHT = 48;

/** The scroll offset at which a message of this position and height is near the top of the view. */
export function pinScrollOffset(top: number, height: number, margin: number, viewport: number): number {
  const start = top - margin;
  const end = top + height - TALL_ROW_ENDS_AT * viewport;
  return Math.max(0, Math.round(end > start + TIME_HEIGHT ? end : start));
}

/**
 * Returns the space needed below the last message so that the list can scroll to `offset` while the reply is
 * short.
 */
export const pinBlankSpace = (offset: number, viewport: number, end: number, slack: number) =>
  Math.max(0, Math.ceil(offset + viewport - end - slack));

/** `fullViewport` is the height of the view without the keyboard, or 0 if unknown. */
export const pinPlannedViewport = (viewport: number, fullViewport: number) =>
  fullViewport > 0 ? Math.max(viewport, fullViewport + PIN_PLAN_SLACK) : viewport;

/** When the view shrinks, the list scrolls by the same amount, so that its last visible rows stay visible. */
export const pinExtraAfterResize = (
  keyboardScroll: number,
  shrunkBy: number,
  offset: number,
  end: number,
  viewport: number,
  padding: number,
) =>
  Math.min(
    Math.max(0, Math.round(end + padding - viewport - offset)),
    Math.max(0, Math.round(keyboardScroll + shrunkBy)),
  );

/** The space above a message that was added to a running reply, in which the end of the earlier text is visible. */
export const steerContextMargin = (viewport: number) =>
  Math.round(Math.max(PIN_TOP_MARGIN, Math.min(STEER_MARGIN.most, STEER_MARGIN.ofView * viewport)));
