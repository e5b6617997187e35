/*
 * Picks the colors for routine pages and for the tone of a status line.
 */
import { pageSurfaces, type ThemeColors } from '@/ui/theme/palettes';
import type { RoutineTone } from './texts/statusLines';

export function routineSurfaces(colors: ThemeColors) {
  const { page, card, chip } = pageSurfaces(colors);
  return { page, card, chip };
}

export function routineToneColor(tone: RoutineTone, colors: ThemeColors): string {
  if (tone === 'danger') return colors.danger;
  if (tone === 'attention') return colors.warning;
  // Tones without a case of their own get the dim text color.
  return tone === 'active' ? colors.success : colors.textDim;
}
