import { pageMessage } from './pageMessage';

const MAX_ZOOM = 4;

type SheetZoom = { zoom: number; minZoom: number };

export const INITIAL_ZOOM: SheetZoom = { zoom: 1, minZoom: 0.01 };

export const pinchedZoom = ({ minZoom }: SheetZoom, startZoom: number, scale: number): number =>
  Math.max(minZoom, Math.min(MAX_ZOOM, startZoom * scale));

/** What the server's spreadsheet page posts. `change` contains only valid values. */
type SheetMessage = { type: 'zoom'; change: Partial<SheetZoom> } | { type: 'download' };

const isUpTo = (value: unknown, max: number): value is number =>
  typeof value === 'number' && value > 0 && value <= max;

export function sheetMessage(text: string): SheetMessage | null {
  const message = pageMessage(text);
  if (message?.type === 'qel-sheet-download') return { type: 'download' };
  if (message?.type !== 'qel-sheet-zoom') return null;
  const { minZoom, zoom } = message;
  return {
    type: 'zoom',
    change: { ...(isUpTo(minZoom, 1) && { minZoom }), ...(isUpTo(zoom, MAX_ZOOM) && { zoom }) },
  };
}

const rounded = (value: number | undefined, digits: number) =>
  value !== undefined && Number.isFinite(value) ? Number(value.toFixed(digits)) : null;

/** For the spreadsheet page: the zoom and the point that stays in place, such as "[1.5,120,300]". */
export const zoomMessage = (zoom: number, x?: number, y?: number): string =>
  JSON.stringify([rounded(zoom, 4), rounded(x, 2), rounded(y, 2)]);

/** With `appHandlesPinch`, the page ignores pinch gestures. */
export const sheetViewerPage = (page: string, appHandlesPinch: boolean): string =>
  `<!doctype html><script>
window.__QEL_NATIVE_SHEET_PINCH__ = ${appHandlesPinch};
addEventListener('message', ({ data }) => {
  const call = typeof data === 'string' && data[0] === '[' ? JSON.parse(data) : null;
  if (call && window.__qelSetSheetZoom)
    window.__qelSetSheetZoom(...call.map((value) => (value === null ? undefined : value)));
});
</script>${page}`;
