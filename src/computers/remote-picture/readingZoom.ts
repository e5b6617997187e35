import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import type { PicturePoint, PictureZoom } from './pictureZoom';

const WIDTH_KEY = 'duriv.computerReadWidth.v1:';
const RECENT_MS = 10 * 60_000;
const LEAST_SCALE = 1.25;
const USUAL_POINT: PicturePoint = { x: 0.5, y: 0.46 };
const USUAL_SHARE = 0.8;
/** Something that must be fully visible fills this share of the visible width. */
const WHOLE_SHARE = 0.85;
const MAX_SCALE = { least: 4, most: 12 };

type Spot = { readonly point: PicturePoint; readonly width: number; readonly at: number };

const recentSpots = new Map<string, Spot>();
/** Width on screen, in points, at which the user reads each picture; 0 if unknown. */
const readingWidths = new Map<string, number>();

const isRecent = (at: number) => Date.now() - at < RECENT_MS;

/** Loads the width saved in an earlier session. Resolves to true if `zoomLimits` has changed. */
export async function loadReadingWidth(id: string): Promise<boolean> {
  if (readingWidths.has(id)) return false;
  const stored = Number(await keyValueStorage.getItem(WIDTH_KEY + id));
  if (readingWidths.has(id)) return false;
  readingWidths.set(id, stored > 0 && Number.isFinite(stored) ? stored : 0);
  return stored > 0;
}

/** `points` is the picture's width in logical points. */
export function zoomLimits(id: string, fitWidth: number, points: number): PictureZoom['limits'] {
  if (fitWidth <= 0) return { max: MAX_SCALE.least, read: 1 };
  const max = Math.max(MAX_SCALE.least, Math.min(MAX_SCALE.most, (2 * points) / fitWidth));
  const width = readingWidths.get(id) || USUAL_SHARE * points;
  return { max, read: Math.max(1, Math.min(max, width / fitWidth)) };
}

/** Where the assistant acted last; `at` is the time, if known. */
export type StartPoint = PicturePoint & {
  readonly at?: number;
  /** Width around the point that must be fully visible, as a share of the picture's width. */
  readonly width?: number;
};

/**
 * Zooms in on the place that the user read last, or where the assistant has acted since. Returns false if the
 * picture is readable without zooming.
 */
export function readPicture(
  zoom: PictureZoom,
  id: string,
  start: StartPoint | null,
  ms: number,
  usual = USUAL_POINT,
): boolean {
  const { fit, limits } = zoom;
  if (fit.w <= 0) return false;
  const known = recentSpots.get(id);
  const recent = known && isRecent(known.at) ? known : null;
  const hasActedSince =
    start && (start.at === undefined || (isRecent(start.at) && start.at > (recent?.at ?? 0)));
  const scaleToFit =
    hasActedSince && start.width ? (WHOLE_SHARE * zoom.layout.w) / (start.width * fit.w) : limits.max;
  const scale = Math.min(limits.max, scaleToFit, recent ? recent.width / fit.w : limits.read);
  if (scale < LEAST_SCALE) return false;
  const { x, y } = hasActedSince ? start : (recent?.point ?? usual);
  zoom.centre({ x: Math.min(1, Math.max(0, x)), y: Math.min(1, Math.max(0, y)) }, scale, ms);
  return true;
}

export function rememberSpot(zoom: PictureZoom, id: string) {
  const { s } = zoom.current();
  const width = s * zoom.fit.w;
  if (width <= 0 || s < LEAST_SCALE) recentSpots.delete(id);
  else recentSpots.set(id, { point: zoom.middle(), width, at: Date.now() });
}

export function learnReadingWidth(zoom: PictureZoom, id: string) {
  const { s } = zoom.current();
  const width = s * zoom.fit.w;
  if (width <= 0 || s < LEAST_SCALE) return;
  readingWidths.set(id, width);
  zoom.limits = { ...zoom.limits, read: s };
  keyValueStorage.setItem(WIDTH_KEY + id, String(Math.round(width))).catch(() => {});
}
