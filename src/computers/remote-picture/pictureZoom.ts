import { clamp } from '@/lib/clamp';
import { nextFrame } from '@/lib/nextFrame';

/** `s` is the scale. `tx` and `ty` are the picture's offset from the centre, in points. */
export type Zoom = { readonly s: number; readonly tx: number; readonly ty: number };
/** A point on the picture, as a share of its width and height. */
export type PicturePoint = { readonly x: number; readonly y: number };
type Box = { readonly w: number; readonly h: number };

export const HOME: Zoom = { s: 1, tx: 0, ty: 0 };
export const ZOOMED = 1.01;
const GLIDE_MS = 180;
const ALMOST_MS = 30;
/**
 * A point that must stay visible keeps this distance from the edge: `most` in points, but no more than
 * `share` of the length.
 */
const MARGIN = { most: 72, share: 0.3 };
/** Speeds in points per millisecond; `kept` is the share of speed kept each millisecond. */
const FLING = { least: 0.15, most: 4, kept: 0.998, end: 0.02 };
const FRAME = { first: 16, most: 40 };

type ZoomView = {
  show(zoom: Zoom): void;
  glide(zoom: Zoom, ms: number): void;
};

/**
 * Pans and zooms a picture that is centred on its stage (the area in which it is shown). The owner keeps
 * `layout`, `fit`, `limits` and `isStill` up to date.
 */
export function createZoom(view: ZoomView) {
  let current = HOME;
  /**
   * The position to which the user or the owner last moved the picture. A larger stage may force the picture to
   * the centre; when the stage shrinks again, the picture returns here.
   */
  let requested = HOME;
  let heldPoint: PicturePoint | null = null;
  let glideEnd = 0;
  let stopFling: (() => void) | null = null;

  const reach = (s: number) => ({
    x: Math.max(0, (zoom.fit.w * s - zoom.layout.w) / 2),
    y: Math.max(0, (zoom.fit.h * s - zoom.layout.h) / 2),
  });

  function bounded({ s, tx, ty }: Zoom): Zoom {
    const scale = clamp(Number.isFinite(s) ? s : 1, 1, zoom.limits.max);
    const { x, y } = reach(scale);
    return { s: scale, tx: clamp(tx || 0, -x, x), ty: clamp(ty || 0, -y, y) };
  }

  const placeOf = ({ x, y }: PicturePoint) => ({
    x: zoom.layout.w / 2 + current.tx + current.s * (x - 0.5) * zoom.fit.w,
    y: zoom.layout.h / 2 + current.ty + current.s * (y - 0.5) * zoom.fit.h,
  });

  const zoom = {
    layout: { w: 0, h: 0 } as Box,
    /** Size of the picture at scale 1. */
    fit: { w: 0, h: 0 } as Box,
    /** `read` is the scale at which the user can read the picture. */
    limits: { max: 4, read: 1 },
    isStill: false,

    current: () => current,

    place(next: Zoom) {
      glideEnd = 0;
      requested = current = bounded(next);
      view.show(current);
    },
    set(next: Zoom) {
      zoom.stopCoast();
      zoom.place(next);
    },
    glide(next: Zoom, ms = GLIDE_MS) {
      if (zoom.isStill || ms <= 0) return zoom.set(next);
      zoom.stopCoast();
      requested = current = bounded(next);
      glideEnd = Date.now() + ms;
      view.glide(current, ms);
    },

    /** Lets the picture move on after a swipe. Speeds are in points per millisecond. */
    coast(vx: number, vy: number) {
      zoom.stopCoast();
      const speed = Math.hypot(vx, vy);
      if (zoom.isStill || speed < FLING.least) return;
      const slowed = Math.min(1, FLING.most / speed);
      let [x, y] = [vx * slowed, vy * slowed];
      let last = 0;
      const move = () => {
        const now = Date.now();
        const ms = last ? clamp(now - last, 0, FRAME.most) : FRAME.first;
        last = now;
        const before = current;
        zoom.place({ s: before.s, tx: before.tx + x * ms, ty: before.ty + y * ms });
        // At an edge, only the movement along the edge continues.
        if (Math.abs(current.tx - before.tx) < 0.01) x = 0;
        if (Math.abs(current.ty - before.ty) < 0.01) y = 0;
        const kept = FLING.kept ** ms;
        [x, y] = [x * kept, y * kept];
        stopFling = Math.hypot(x, y) < FLING.end ? null : nextFrame(move);
      };
      stopFling = nextFrame(move);
    },
    stopCoast(): boolean {
      const wasMoving = stopFling !== null;
      stopFling?.();
      stopFling = null;
      return wasMoving;
    },

    /** Returns false if the picture is already at its edge in that direction. */
    canPan(dx: number, dy: number): boolean {
      const isSideways = Math.abs(dx) > Math.abs(dy);
      const { x, y } = reach(current.s);
      const [travel, at, most] = isSideways ? [dx, current.tx, x] : [dy, current.ty, y];
      return travel > 0 ? at < most - 1 : travel < 0 && at > 1 - most;
    },

    pointAt(x: number, y: number): PicturePoint & { inside: boolean } {
      const { layout, fit } = zoom;
      const px = fit.w / 2 + (x - layout.w / 2 - current.tx) / current.s;
      const py = fit.h / 2 + (y - layout.h / 2 - current.ty) / current.s;
      const hasPicture = fit.w > 0 && fit.h > 0;
      return {
        x: fit.w ? px / fit.w : 0,
        y: fit.h ? py / fit.h : 0,
        inside: hasPicture && px >= 0 && px <= fit.w && py >= 0 && py <= fit.h,
      };
    },
    middle(): PicturePoint {
      const { x, y } = zoom.pointAt(zoom.layout.w / 2, zoom.layout.h / 2);
      return { x: clamp(x, 0, 1), y: clamp(y, 0, 1) };
    },

    centre({ x, y }: PicturePoint, scale: number, ms = GLIDE_MS) {
      const { s } = bounded({ ...HOME, s: scale });
      zoom.glide({ s, tx: -s * (x - 0.5) * zoom.fit.w, ty: -s * (y - 0.5) * zoom.fit.h }, ms);
    },
    reveal(point: PicturePoint) {
      const { layout, fit } = zoom;
      if (Math.min(layout.w, layout.h, fit.w, fit.h) <= 0 || current.s <= ZOOMED) return;
      const { x, y } = placeOf(point);
      const missing = (at: number, length: number) => {
        const margin = Math.min(MARGIN.most, MARGIN.share * length);
        return clamp(at, margin, length - margin) - at;
      };
      const [dx, dy] = [missing(x, layout.w), missing(y, layout.h)];
      if (dx || dy) zoom.glide({ s: current.s, tx: current.tx + dx, ty: current.ty + dy });
    },
    hold(point: PicturePoint | null) {
      heldPoint = point;
      if (point) zoom.reveal(point);
    },

    /** Call after the size of the stage or picture has changed. */
    settle() {
      const leftMs = glideEnd - Date.now();
      const wanted = requested;
      zoom.glide({ ...wanted, s: current.s }, leftMs > ALMOST_MS ? leftMs : 0);
      // `glide` has stored the position that the new size allows.
      requested = wanted;
      if (heldPoint) zoom.reveal(heldPoint);
    },
    /** Call after `fit` has changed: a zoomed picture keeps its size on screen until `settle`. */
    refit(lastWidth: number) {
      const { w } = zoom.fit;
      if (lastWidth > 0 && w > 0 && lastWidth !== w && current.s > ZOOMED) {
        current = { ...current, s: (current.s * lastWidth) / w };
      }
    },
  };
  return zoom;
}

export type PictureZoom = ReturnType<typeof createZoom>;

type Size = { readonly width: number; readonly height: number };

/**
 * Estimates the width of a remote desktop in logical points. `width` is that of the widest picture received
 * so far, in pixels.
 */
export function displayPoints(width: number, frame: Size | null, mac = false): number {
  const ratio = frame && frame.height > 0 ? frame.width / frame.height : 0;
  if (ratio >= 2.2) return 3200;
  if (ratio < 1.7) return 1512;
  if (width >= 2560) return 2240;
  if (width > 1400) return mac ? width : 1700;
  return mac ? 2240 : 1920;
}
