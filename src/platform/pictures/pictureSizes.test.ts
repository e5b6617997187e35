/*
 * Checks the choice among a camera's sizes against `FRAME_SIDE`, 768 pixels: 1280 is the nearest
 * longer side above it.
 */
import { pictureSizeOf } from './pictureSizes';

test.each([
  ['the smallest that is large enough', ['1920x1080', '640x480', '1280x720'], '1280x720'],
  ['the largest if all are small', ['640x480', '320x240'], '640x480'],
  ['unknown for other formats', ['High', '4:3'], undefined],
])('the chosen picture size is %s', (_, offered, size) => {
  expect(pictureSizeOf(offered)).toBe(size);
});
