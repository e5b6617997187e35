import type { Scheme } from '@/ui/theme/palettes';

type UltraColors = { blue: string; violet: string; magenta: string; label: string };

export const ULTRA_COLORS: Readonly<Record<Scheme, UltraColors>> = {
  light: { blue: '#1E64DC', violet: '#7C3AD9', magenta: '#BE2896', label: '#7C3AD9' },
  dark: { blue: '#78AAFF', violet: '#BA82FF', magenta: '#FF78DC', label: '#BDA4FF' },
};
