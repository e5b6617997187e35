/*
 * Simulates a small desktop that reacts to pointer and keyboard. The actions work on one shared
 * state and go through change(), which also tells the live picture that it is outdated. A drag or
 * click runs as press, move, release; what press remembers decides what the other two do.
 */
import { splitGraphemes } from 'unicode-segmenter/grapheme';
import { isIn, type Point, type Size, within } from '../../core/geometry';
import { BOX_SIDE, BUTTON, type DesktopState, FIELD, LIST, ROW_HEIGHT, ROWS, TRACK } from './desktopLayout';
import { drawDesktop } from './drawDesktop';
import { createLivePicture } from './livePicture';

const PICTURE_WIDTH = 1280;
/** Twice the size of the picture, so that scaling faults show. */
const USUAL_SCREEN: Size = { width: 2560, height: 1600 };

/** A simulated screen with a field, a button, a list and a box to drag. Coordinates are those of the picture. */
export function createDesktop() {
  const state: DesktopState = {
    screen: USUAL_SCREEN,
    text: '',
    lines: [],
    hasFocus: false,
    clicks: 0,
    box: { x: 130, y: 478 },
    firstRow: 0,
    menu: null,
    pointer: { x: 640, y: 400 },
    isHeld: false,
  };
  /** Set while the button is down: where it was pressed, and the offset within the dragged box. */
  let pressed: Point | null = null;
  let grip: Point | null = null;

  // The height follows the shape of the screen: 1280 * 1600 / 2560 = 800 for the usual one.
  const pictureSize = (): Size => ({
    width: PICTURE_WIDTH,
    height: Math.round((PICTURE_WIDTH * state.screen.height) / state.screen.width),
  });
  const picture = createLivePicture(() => drawDesktop(state, pictureSize()));
  const change = (next: Partial<DesktopState>) => {
    Object.assign(state, next);
    picture.changed();
  };

  const desktop = {
    picture,
    pictureSize,
    // Hands out the live object, not a copy, so a caller sees later changes in it.
    state: (): Readonly<DesktopState> => state,
    setScreen: (screen: Size) => change({ screen }),

    press(point: Point) {
      pressed = point;
      const isOnBox = isIn(point, { ...state.box, width: BOX_SIDE, height: BOX_SIDE });
      // Keeps the box from jumping to the pointer. Pressed at (150, 500), the box at (130, 478)
      // has the grip (20, 22).
      grip = isOnBox ? { x: point.x - state.box.x, y: point.y - state.box.y } : null;
      change({ pointer: point, isHeld: true, menu: null, hasFocus: isIn(point, FIELD) });
    },
    move(point: Point) {
      // The whole box stays on the track, so x ends at 110 + 560 - 84 = 586 and y at 430 + 180 -
      // 84 = 526.
      const box = grip && {
        x: within(point.x - grip.x, TRACK.x, TRACK.x + TRACK.width - BOX_SIDE),
        y: within(point.y - grip.y, TRACK.y, TRACK.y + TRACK.height - BOX_SIDE),
      };
      change({ pointer: point, ...(box && { box }) });
    },
    release(point: Point = state.pointer) {
      if (!state.isHeld) return;
      // Must run before grip is cleared, or the box would miss the last stretch of the drag.
      desktop.move(point);
      // Counts only if pressed and released on the button; sliding on or off it is no click.
      const isClick = pressed && isIn(pressed, BUTTON) && isIn(point, BUTTON);
      grip = null;
      change({ isHeld: false, clicks: state.clicks + (isClick ? 1 : 0) });
    },
    click(point: Point) {
      desktop.press(point);
      desktop.release(point);
    },
    openMenu: (point: Point) => change({ pointer: point, menu: point }),
    /** Positive: down the list. */
    scroll(steps: number) {
      const shown = Math.floor(LIST.height / ROW_HEIGHT);
      // Ten rows of 52 fit into 520, so the first row ends at 60 - 10 = 50 and the list never runs
      // out of rows.
      change({ firstRow: within(state.firstRow + steps, 0, ROWS - shown) });
    },
    type(text: string) {
      if (state.hasFocus) change({ text: state.text + text });
    },
    key(name: string) {
      if (!state.hasFocus) return;
      if (name === 'Enter') change({ lines: [...state.lines, state.text], text: '' });
      // Removes a whole visible character, even one made of several code points, such as a flag.
      if (name === 'Backspace') change({ text: [...splitGraphemes(state.text)].slice(0, -1).join('') });
    },
  };
  return desktop;
}

export type Desktop = ReturnType<typeof createDesktop>;
