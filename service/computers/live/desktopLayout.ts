import type { Area, Point, Size } from '../../core/geometry';

/** The layout of every desktop, in points of a picture 1280 wide. */
export const FIELD: Area = { x: 110, y: 190, width: 560, height: 64 };
export const BUTTON: Area = { x: 110, y: 300, width: 260, height: 64 };
export const TRACK: Area = { x: 110, y: 430, width: 560, height: 180 };
export const LIST: Area = { x: 730, y: 130, width: 440, height: 520 };
export const BOX_SIDE = 84;
export const ROW_HEIGHT = 52;
export const ROWS = 60;

export type DesktopState = {
  /** In pixels. */
  screen: Size;
  text: string;
  /** Text entered with Enter. */
  lines: string[];
  hasFocus: boolean;
  clicks: number;
  box: Point;
  firstRow: number;
  menu: Point | null;
  pointer: Point;
  isHeld: boolean;
};
