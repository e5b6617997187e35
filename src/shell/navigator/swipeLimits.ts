/** At the left edge a swipe pulls the drawer in at once. */
export const EDGE_WIDTH = 28;
export const EDGE = { right: 6, notLeft: 6, upOrDown: 10 };
/** More firmly from anywhere else. */
export const BODY = { right: 14, notLeft: 10, upOrDown: 14 };
