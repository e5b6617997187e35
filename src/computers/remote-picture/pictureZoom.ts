import { nextFrame } from '@/lib/nextFrame';
import { within } from '@/lib/within';

/** The picture's scale, and how far it is moved from the middle of the stage. */
export type Zoom = { readonly s: number; readonly tx: number; readonly ty: number };
/** A place on the picture, as parts of its width and height. */
export type PicturePoint = { readonly x: number; readonly y: number };
type Box = { readonly w: number; readonly h: number };

export const HOME: Zoom = { s: 1, tx: 0, ty: 0 };
/** A smaller scale counts as none. */
export const ZOOMED = 1.01;
const GLIDE_MS = 180;
/** A glide that is almost over isn't aimed anew. */
const ALMOST_MS = 30;
/** How near to the stage's edge a point may be that is kept in sight. */
const MARGIN = { most: 72, share: 0.3 };
/** In points for each millisecond. */
const FLING = { least: 0.15, most: 4, kept: 0.998, end: 0.02 };
const FRAME = { first: 16, most: 40 };

/** Where the zoom is seen. */
export type ZoomView = {
  show(zoom: Zoom): void;
  glide(zoom: Zoom, ms: number): void;
};

/**
 * A picture that is magnified and moved on its stage, where it stands in the middle at first. Whoever owns it keeps
 * `layout`, `fit`, `limits` and `isStill` up to date.
 */
export function createZoom(view: ZoomView) {
  let current = HOME;
  /** Where it was moved to: a stage that holds all of it takes it to the middle, and the next one back. */
  let movedTo = HOME;
  let heldPoint: PicturePoint | null = null;
  let glideEnd = 0;
  let stopFling: (() => void) | null = null;

  /** How far a scale lets the picture move to each side. */
  const reach = (s: number) => ({
    x: Math.max(0, (zoom.fit.w * s - zoom.layout.w) / 2),
    y: Math.max(0, (zoom.fit.h * s - zoom.layout.h) / 2),
  });

  function bounded({ s, tx, ty }: Zoom): Zoom {
    const scale = within(Number.isFinite(s) ? s : 1, 1, zoom.limits.max);
    const { x, y } = reach(scale);
    return { s: scale, tx: within(tx || 0, -x, x), ty: within(ty || 0, -y, y) };
  }

  /** Where a point of the picture stands on the stage. */
  const placeOf = ({ x, y }: PicturePoint) => ({
    x: zoom.layout.w / 2 + current.tx + current.s * (x - 0.5) * zoom.fit.w,
    y: zoom.layout.h / 2 + current.ty + current.s * (y - 0.5) * zoom.fit.h,
  });

  const zoom = {
    /** Size of the stage. */
    layout: { w: 0, h: 0 } as Box,
    /** Size of the picture at scale 1. */
    fit: { w: 0, h: 0 } as Box,
    /** The largest scale, and the one to read at. */
    limits: { max: 4, read: 1 },
    /** The user wants no movement. */
    isStill: false,

    /** What is seen, or will be at the end of a glide. */
    current: () => current,

    place(next: Zoom) {
      glideEnd = 0;
      movedTo = current = bounded(next);
      view.show(current);
    },
    set(next: Zoom) {
      zoom.stopCoast();
      zoom.place(next);
    },
    glide(next: Zoom, ms = GLIDE_MS) {
      if (zoom.isStill || ms <= 0) return zoom.set(next);
      zoom.stopCoast();
      movedTo = current = bounded(next);
      glideEnd = Date.now() + ms;
      view.glide(current, ms);
    },

    /** Lets the picture go with a speed. */
    coast(vx: number, vy: number) {
      zoom.stopCoast();
      const speed = Math.hypot(vx, vy);
      if (zoom.isStill || speed < FLING.least) return;
      const slowed = Math.min(1, FLING.most / speed);
      let [x, y] = [vx * slowed, vy * slowed];
      let last = 0;
      const move = () => {
        const now = Date.now();
        const ms = last ? within(now - last, 0, FRAME.most) : FRAME.first;
        last = now;
        const before = current;
        zoom.place({ s: before.s, tx: before.tx + x * ms, ty: before.ty + y * ms });
        // At an edge only the other way goes on.
        if (Math.abs(current.tx - before.tx) < 0.01) x = 0;
        if (Math.abs(current.ty - before.ty) < 0.01) y = 0;
        const kept = FLING.kept ** ms;
        [x, y] = [x * kept, y * kept];
        stopFling = Math.hypot(x, y) < FLING.end ? null : nextFrame(move);
      };
      stopFling = nextFrame(move);
    },
    /** Whether there was a fling to stop. */
    stopCoast(): boolean {
      const wasMoving = stopFling !== null;
      stopFling?.();
      stopFling = null;
      return wasMoving;
    },

    /** Whether a drag would move the picture, and not only pull at its edge. */
    canPan(dx: number, dy: number): boolean {
      const isSideways = Math.abs(dx) > Math.abs(dy);
      const { x, y } = reach(current.s);
      const [travel, at, most] = isSideways ? [dx, current.tx, x] : [dy, current.ty, y];
      return travel > 0 ? at < most - 1 : travel < 0 && at > 1 - most;
    },

    /** What lies under a place of the stage. */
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
    /** What lies in the middle of the stage. */
    middle(): PicturePoint {
      const { x, y } = zoom.pointAt(zoom.layout.w / 2, zoom.layout.h / 2);
      return { x: within(x, 0, 1), y: within(y, 0, 1) };
    },

    centre({ x, y }: PicturePoint, scale: number, ms = GLIDE_MS) {
      const { s } = bounded({ ...HOME, s: scale });
      zoom.glide({ s, tx: -s * (x - 0.5) * zoom.fit.w, ty: -s * (y - 0.5) * zoom.fit.h }, ms);
    },
    /** Moves just enough for a point to be seen. */
    reveal(point: PicturePoint) {
      const { layout, fit } = zoom;
      if (Math.min(layout.w, layout.h, fit.w, fit.h) <= 0 || current.s <= ZOOMED) return;
      const { x, y } = placeOf(point);
      const missing = (at: number, length: number) => {
        const margin = Math.min(MARGIN.most, MARGIN.share * length);
        return within(at, margin, length - margin) - at;
      };
      const [dx, dy] = [missing(x, layout.w), missing(y, layout.h)];
      if (dx || dy) zoom.glide({ s: current.s, tx: current.tx + dx, ty: current.ty + dy });
    },
    /** Keeps a point in sight from now on, as where somebody types. */
    hold(point: PicturePoint | null) {
      heldPoint = point;
      if (point) zoom.reveal(point);
    },

    /** After a change of the stage or the picture. */
    settle() {
      const leftMs = glideEnd - Date.now();
      const before = movedTo;
      zoom.glide({ ...before, s: current.s }, leftMs > ALMOST_MS ? leftMs : 0);
      movedTo = before;
      if (heldPoint) zoom.reveal(heldPoint);
    },
    /** The picture fits anew: what is magnified keeps its size on screen until it settles. */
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

/** How wide a remote desktop is in points of its own. `width`: of the widest picture that came of it. */
export function displayPoints(width: number, frame: Size | null, mac = false): number {
  const ratio = frame && frame.height > 0 ? frame.width / frame.height : 0;
  if (ratio >= 2.2) return 3200;
  if (ratio < 1.7) return 1512;
  if (width >= 2560) return 2240;
  if (width > 1400) return mac ? width : 1700;
  return mac ? 2240 : 1920;
}
