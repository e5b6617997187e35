const LEAST_ROWS = 4.5;
const WINDOW_SHARE = 0.42;

export type RowPlace = { y: number; height: number };

const centreOf = ({ y, height }: RowPlace) => y + height / 2;

export const cardListCap = (rowHeight: number, windowHeight: number) =>
  Math.round(Math.max(rowHeight * LEAST_ROWS, windowHeight * WINDOW_SHARE));

/** A list that scrolls ends in the middle of a row, so that people see there is more. */
export function cardListHeight(
  contentHeight: number,
  cap: number,
  rowHeight: number,
  rows: Iterable<RowPlace>,
): number {
  if (contentHeight <= cap + rowHeight / 2) return Math.ceil(contentHeight);
  let end = cap;
  let least = Number.POSITIVE_INFINITY;
  for (const row of rows) {
    const centre = centreOf(row);
    const distance = Math.abs(centre - cap);
    if (centre < contentHeight && distance <= rowHeight && distance < least) {
      end = centre;
      least = distance;
    }
  }
  return Math.round(end);
}

export function scrollToRow(row: RowPlace, viewportHeight: number, contentHeight: number): number | null {
  if (row.y + row.height <= viewportHeight) return null;
  return Math.min(contentHeight - viewportHeight, Math.max(0, centreOf(row) - viewportHeight / 2));
}
