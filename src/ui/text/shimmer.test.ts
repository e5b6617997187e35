import { palettes } from '../theme/palettes';
import { restingColor } from './shimmer';

/** Relative luminance, as defined by the Web Content Accessibility Guidelines. */
function luminance(color: string): number {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => {
    const part = Number.parseInt(color.slice(at, at + 2), 16) / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function contrast(one: string, other: string): number {
  const [dark = 0, bright = 0] = [luminance(one), luminance(other)].sort((a, b) => a - b);
  return (bright + 0.05) / (dark + 0.05);
}

test.each(Object.values(palettes))('the shimmering label is readable in the $scheme palette', (colors) => {
  for (const ground of [colors.bg, colors.surface, colors.surfaceHi]) {
    expect(contrast(restingColor(colors), ground)).toBeGreaterThan(4.5);
  }
});
