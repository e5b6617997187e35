/*
 * Translates queued operations into the request bodies sent to a computer's screen, and reads
 * screen sizes and pictures out of its replies. Operations carry positions as fractions of the
 * screen; screenBody scales them to pixels with the size in the lease and sends that size along.
 * Null stands for a changed shape or an unusable reply, so callers have to check for it before
 * they send or show anything.
 */
import type { DeviceScreenReply } from '@/api/endpoints/devices/computers';
import { sameShape } from '../live-frame/frameSize';
import type { DeviceControlOp, Point, Size } from './controlQueue';

export type { DeviceScreenReply } from '@/api/endpoints/devices/computers';

/** The right to control a computer for a while, with the size of its screen. */
export type DeviceLease = Size & { readonly id: string };

type Pixels = { x: number; y: number };
type PixelPosition = Pixels & { source_width: number; source_height: number };

export type ScreenInput =
  | ({
      action: 'click' | 'double_click' | 'right_click' | 'mouse_down' | 'mouse_drag' | 'mouse_up';
    } & PixelPosition)
  | ({ action: 'drag'; x2: number; y2: number } & PixelPosition)
  | ({ action: 'scroll'; scroll_x?: number; scroll_y?: number } & Partial<PixelPosition>)
  | { action: 'type'; text: string }
  | { action: 'key'; keys: string };

export type DeviceScreenAction =
  | { action: 'prepare'; takeover?: true; image?: false }
  | { action: 'screenshot'; control_session_id: string; image?: false }
  | { action: 'release'; control_session_id: string }
  | (ScreenInput & { control_session_id: string });

/**
 * Clamps to the last pixel: with a length of 1280, 0.5 gives 640, while 1 gives 1280 and is cut to
 * 1279. NaN and infinite values become 0.
 */
const pixel = (part: number, length: number) =>
  Number.isFinite(part) ? Math.max(0, Math.min(length - 1, Math.round(part * length))) : 0;

export const toPixels = ({ x, y }: Point, { width, height }: Size): Pixels => ({
  x: pixel(x, width),
  y: pixel(y, height),
});

const MOUSE_ACTIONS = { press: 'mouse_down', move: 'mouse_drag', lift: 'mouse_up' } as const;

/** Returns null if the screen's shape has changed since the user saw it. */
export function screenBody(op: DeviceControlOp, lease: DeviceLease): ScreenInput | null {
  if (op.kind === 'type') return { action: 'type', text: op.text };
  if (op.kind === 'key') return { action: 'key', keys: op.keys };

  const positionOf = (point: Point): PixelPosition => ({
    ...toPixels(point, lease),
    source_width: lease.width,
    source_height: lease.height,
  });
  if (op.kind === 'scroll') {
    const { point, size, dx, dy } = op;
    // A scroll may come without a point and then skips the shape check, since it names no
    // position. A point without a size is refused, because nothing tells which shape it was
    // measured on.
    if (point && !(size && sameShape(size, lease))) return null;
    return {
      action: 'scroll',
      ...(point && positionOf(point)),
      ...(dx && { scroll_x: dx }),
      ...(dy && { scroll_y: dy }),
    };
  }
  if (!sameShape(op.size, lease)) return null;
  if (op.kind === 'drag') {
    const { x: x2, y: y2 } = toPixels(op.to, lease);
    return { action: 'drag', ...positionOf(op.from), x2, y2 };
  }
  // Click, press, move and lift are left here; a click brings its own action name.
  return { action: op.kind === 'click' ? op.action : MOUSE_ACTIONS[op.kind], ...positionOf(op.point) };
}

const isLength = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0;

export function screenSizeOf({ ok, width, height }: DeviceScreenReply): Size | null {
  return ok && isLength(width) && isLength(height) ? { width, height } : null;
}

export function screenshotOf(reply: DeviceScreenReply) {
  const size = screenSizeOf(reply);
  const { image } = reply;
  return size && image?.startsWith('data:image/') ? { ...size, image } : null;
}
