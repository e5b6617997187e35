import { pageMessage } from './pageMessage';

const MOST_ZOOM = 4;

type SheetZoom = { zoom: number; least: number };

export const FIRST_ZOOM: SheetZoom = { zoom: 1, least: 0.01 };

export const pinchedZoom = ({ least }: SheetZoom, from: number, scale: number): number =>
  Math.max(least, Math.min(MOST_ZOOM, from * scale));

type SheetMessage = { type: 'zoom'; change: Partial<SheetZoom> } | { type: 'download' };

const isUpTo = (value: unknown, most: number): value is number =>
  typeof value === 'number' && value > 0 && value <= most;

export function sheetMessage(text: string): SheetMessage | null {
  const message = pageMessage(text);
  if (message?.type === 'qel-sheet-download') return { type: 'download' };
  if (message?.type !== 'qel-sheet-zoom') return null;
  const { minZoom, zoom } = message;
  return {
    type: 'zoom',
    change: { ...(isUpTo(minZoom, 1) && { least: minZoom }), ...(isUpTo(zoom, MOST_ZOOM) && { zoom }) },
  };
}

const digits = (value: number | undefined, count: number) =>
  value !== undefined && Number.isFinite(value) ? Number(value.toFixed(count)) : null;

export const zoomCall = (zoom: number, x?: number, y?: number): string =>
  JSON.stringify([digits(zoom, 4), digits(x, 2), digits(y, 2)]);

const SHEET_POLICY =
  `<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline'; ` +
  `style-src 'unsafe-inline'; img-src data:; base-uri 'none'; form-action 'none'">`;

/** `pinches`: the app handles the pinch gesture, not the page. */
export const sheetViewerPage = (page: string, pinches: boolean): string =>
  `<!doctype html>${SHEET_POLICY}<script>
window.__QEL_NATIVE_SHEET_PINCH__ = ${pinches};
addEventListener('message', ({ data }) => {
  const call = typeof data === 'string' && data[0] === '[' ? JSON.parse(data) : null;
  if (call && window.__qelSetSheetZoom)
    window.__qelSetSheetZoom(...call.map((value) => (value === null ? undefined : value)));
});
</script>${page}`;
