const MIN_ROWS = 4.5;
const WINDOW_SHARE = 0.42;

export type RowPlace = { y: number; height: number };

const centreOf = ({ y, height }: RowPlace) => y + height / 2;

export const cardListCap = (rowHeight: number, windowHeight: number) =>
  Math.round(Math.max(rowHeight * MIN_ROWS, windowHeight * WINDOW_SHARE));

/** A list that scrolls ends in the middle of a row, so that people see there is more. */
export function cardListHeight(
  contentHeight: number,
  maxHeight: number,
  rowHeight: number,
  rows: Iterable<RowPlace>,
): number {
  if (contentHeight <= maxHeight + rowHeight / 2) return Math.ceil(contentHeight);
  let end = maxHeight;
  let smallestDistance = Number.POSITIVE_INFINITY;
  for (const row of rows) {
    const centre = centreOf(row);
    const distance = Math.abs(centre - maxHeight);
    if (centre < contentHeight && distance <= rowHeight && distance < smallestDistance) {
      end = centre;
      smallestDistance = distance;
    }
  }
  return Math.round(end);
}

/** The scroll offset that shows the row in the middle. Null if it is visible without scrolling. */
export function scrollToRow(row: RowPlace, viewportHeight: number, contentHeight: number): number | null {
  if (row.y + row.height <= viewportHeight) return null;
  return Math.min(contentHeight - viewportHeight, Math.max(0, centreOf(row) - viewportHeight / 2));
}
