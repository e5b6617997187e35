/**
 * SVG paths in a box of 20 by 20, with a line width of 1.3. Merged into one path each, because a screen has
 * dozens of these icons.
 */
export type ReplyGlyph = {
  lines?: string;
  /** Filled and outlined. */
  solid?: string;
  /** Filled without an outline. */
  flat?: string;
};

const HAND =
  'M6 9.4L8.85 3.7C9.25 2.9 10.45 2.96 11.1 3.6C11.55 4.05 11.8 4.6 11.71 5.09L11.05 8H15.75A1.6 1.6 0 0 1 17.32 9.94L16.14 15.64A1.75 1.75 0 0 1 14.42 17H6';
const CUFF = 'M6 8.6H3.6A1 1 0 0 0 2.6 9.6V16A1 1 0 0 0 3.6 17H6Z';
const NARROW_CUFF = 'M4.7 8.6H3.2A1 1 0 0 0 2.2 9.6V16A1 1 0 0 0 3.2 17H4.7Z';

const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}A${r} ${r} 0 1 1 ${x + r} ${y}A${r} ${r} 0 1 1 ${x - r} ${y}Z`;

export const REPLY_GLYPHS = {
  copy: {
    lines: [
      'M9 7H15A2 2 0 0 1 17 9V15A2 2 0 0 1 15 17H9A2 2 0 0 1 7 15V9A2 2 0 0 1 9 7Z',
      'M13 7V5A2 2 0 0 0 11 3H5A2 2 0 0 0 3 5V11A2 2 0 0 0 5 13H7',
    ].join(''),
  },
  check: { lines: 'M4.5 10.5L8 14L15.5 6' },
  retry: {
    lines: ['M16.25 10A6.25 6.25 0 1 1 14.42 5.58L16.5 7.6', 'M16.5 3.6V7.6H12.5'].join(''),
  },
  share: {
    lines: [
      'M10 2.75V12.25',
      'M6.75 6L10 2.75L13.25 6',
      'M7 8.5H5.75A1.25 1.25 0 0 0 4.5 9.75V15.75A1.5 1.5 0 0 0 6 17.25H14A1.5 1.5 0 0 0 15.5 15.75V9.75A1.25 1.25 0 0 0 14.25 8.5H13',
    ].join(''),
  },
  branch: {
    lines: [
      'M6 3V12.75',
      circle(6, 15, 2.25),
      circle(14, 5.5, 2.25),
      'M14 7.75C14 11.75 11.4 15 8.25 15',
    ].join(''),
  },
  credits: {
    lines: [
      circle(10, 10, 6.75),
      'M10 6.6C10.3 8.7 11.3 9.7 13.4 10C11.3 10.3 10.3 11.3 10 13.4C9.7 11.3 8.7 10.3 6.6 10C8.7 9.7 9.7 8.7 10 6.6Z',
    ].join(''),
  },
  thumb: { lines: HAND + CUFF },
  solidThumb: { solid: `${HAND}Z`, flat: NARROW_CUFF },
} satisfies Record<string, ReplyGlyph>;
