/** Rows in the list when a chat opens. */
export const OPEN_WINDOW_ROWS = 6;
/** The most that the list draws at once after older rows have come in. */
export const TOP_MOUNTED_ROWS = 50;
