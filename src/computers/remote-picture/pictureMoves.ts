import { clamp } from '@/lib/clamp';
import { HOME, type PictureZoom, ZOOMED } from './pictureZoom';

/** The stage is the area in which the picture is shown. Points are measured from the stage's top left corner. */
export type StagePoint = { readonly x: number; readonly y: number };

export type StageZoom = PictureZoom & { onPinchEnd(): void };

/** If the finger rested longer than this before it was lifted, the picture stays where it is. */
const FLING_MS = 90;
/** A second tap within this time and distance makes a double tap. */
const DOUBLE_TAP = { ms: 280, points: 24 };
/** A double tap zooms in to at least this scale. */
const DOUBLE_TAP_SCALE = 2;

export const distance = (a: StagePoint, b: StagePoint) => Math.hypot(a.x - b.x, a.y - b.y);

type PinchStart = {
  /** Distance between the fingers. */
  readonly distance: number;
  readonly scale: number;
  /** The point of the picture between the fingers, as `underneath` returns it. */
  readonly under: StagePoint;
};

/** Pans and zooms the picture with fingers. A single tap calls `onTap` once no second tap has followed. */
export function createPictureMoves(zoom: StageZoom, onTap: () => void) {
  let pinchStart: PinchStart | null = null;
  let movedAt = 0;
  let firstTap: { readonly at: StagePoint; readonly time: number } | null = null;
  let tapTimer: ReturnType<typeof setTimeout> | undefined;

  /** Returns the point of the picture at a point of the stage, measured from the picture's middle at scale 1. */
  function underneath({ x, y }: StagePoint): StagePoint {
    const { s, tx, ty } = zoom.current();
    return { x: (x - zoom.layout.w / 2 - tx) / s, y: (y - zoom.layout.h / 2 - ty) / s };
  }
  /** Returns the zoom that puts the picture's point `under` at the stage's point `at`. */
  const zoomAround = (under: StagePoint, at: StagePoint, s: number) => ({
    s,
    tx: at.x - zoom.layout.w / 2 - under.x * s,
    ty: at.y - zoom.layout.h / 2 - under.y * s,
  });

  return {
    pinch(one: StagePoint, other: StagePoint) {
      const middle = { x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 };
      const apart = Math.max(1, distance(one, other));
      pinchStart ??= { distance: apart, scale: zoom.current().s, under: underneath(middle) };
      const scale = clamp((pinchStart.scale * apart) / pinchStart.distance, 1, zoom.limits.max);
      zoom.set(zoomAround(pinchStart.under, middle, scale));
    },
    /** Called when one of two fingers was lifted. The next pinch may begin elsewhere. */
    endPinch() {
      pinchStart = null;
    },
    shift(dx: number, dy: number) {
      const { s, tx, ty } = zoom.current();
      zoom.place({ s, tx: tx + dx, ty: ty + dy });
      movedAt = Date.now();
    },
    /** Called when the panning finger was lifted. `velocity` is in points per millisecond. */
    endPan(velocity: StagePoint) {
      if (Date.now() - movedAt <= FLING_MS) zoom.fling(velocity.x, velocity.y);
    },
    tap(at: StagePoint) {
      clearTimeout(tapTimer);
      const first = firstTap;
      firstTap = null;
      if (first && Date.now() - first.time <= DOUBLE_TAP.ms && distance(at, first.at) <= DOUBLE_TAP.points) {
        const target = Math.max(DOUBLE_TAP_SCALE, zoom.limits.readable);
        zoom.glide(zoom.current().s > ZOOMED ? HOME : zoomAround(underneath(at), at, target));
        return;
      }
      firstTap = { at, time: Date.now() };
      tapTimer = setTimeout(() => {
        firstTap = null;
        onTap();
      }, DOUBLE_TAP.ms);
    },
    dispose: () => clearTimeout(tapTimer),
  };
}
