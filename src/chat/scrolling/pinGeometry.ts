/** Distance from the view's top to a row that was just sent. */
export const PIN_TOP_MARGIN = 12;
/** Room left below a planned view: the place of a keyboard is never known exactly. */
export const PIN_PLAN_SLACK = 64;
const STEER_MARGIN = { most: 128, ofView: 0.22 };
/** Taller rows end here, so that the reply below them is seen. */
const TALL_ROW_ENDS_AT = 0.45;

/** The time above a message: the header hides it whole, or not at all. */
const TIME_HEIGHT = 48;

/** Where the list must stand to show the row near the top. */
export function pinScrollOffset(top: number, height: number, margin: number, viewport: number): number {
  const start = top - margin;
  const end = top + height - TALL_ROW_ENDS_AT * viewport;
  return Math.max(0, Math.round(end > start + TIME_HEIGHT ? end : start));
}

/** Empty space below the end, without which a short reply would not let the list stand there. */
export const pinBlankSpace = (offset: number, viewport: number, end: number, slack: number) =>
  Math.max(0, Math.ceil(offset + viewport - end - slack));

/** The height for which the space is planned. `plan`: the view's height once the keyboard has gone; 0 for none. */
export const pinPlannedViewport = (viewport: number, plan: number) =>
  plan > 0 ? Math.max(viewport, plan + PIN_PLAN_SLACK) : viewport;

/** A view that shrinks scrolls on by as much: what stood at its foot stays in sight. */
export const pinExtraAfterResize = (
  extra: number,
  shrunkBy: number,
  offset: number,
  end: number,
  viewport: number,
  slack: number,
) =>
  Math.min(
    Math.max(0, Math.round(end + slack - viewport - offset)),
    Math.max(0, Math.round(extra + shrunkBy)),
  );

/** A message that enters a running reply keeps some of the reply above it in sight. */
export const steerContextMargin = (viewport: number) =>
  Math.round(Math.max(PIN_TOP_MARGIN, Math.min(STEER_MARGIN.most, STEER_MARGIN.ofView * viewport)));
