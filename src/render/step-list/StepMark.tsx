import { StyleSheet, View } from 'react-native';
import type { MatchedBrand } from '@/render/steps/brands/platformBrands';
import type { ToolDisplayStatus } from '@/render/steps/rows/toolRows';
import { brandSvg } from '@/ui/icons/brandSvg';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { SvgPicture } from '@/ui/icons/SvgPicture';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

const ICONS: Readonly<Record<ToolDisplayStatus, IconName>> = {
  completed: 'checkmark',
  cancelled: 'checkmark',
  unknown: 'checkmark',
  failed: 'alert-circle-outline',
  waiting: 'hand-left-outline',
  running: 'time-outline',
  pending: 'time-outline',
  queued: 'time-outline',
};

export function StepMark({ status }: { status: ToolDisplayStatus }) {
  const { colors } = useTheme();
  return <Ionicons name={ICONS[status]} size={14} color={colors.textDim} />;
}

const isPale = (color: string) =>
  Number.parseInt(color.slice(1, 3), 16) > 0xe0 && Number.parseInt(color.slice(3, 5), 16) > 0xe0;

export function BrandBadge({ brand }: { brand: MatchedBrand }) {
  const svg = brandSvg(brand.logo);
  const letters = (
    <Text allowFontScaling={false} style={[styles.letters, isPale(brand.c) && styles.onPale]}>
      {brand.g}
    </Text>
  );
  return (
    <View aria-hidden style={[styles.badge, { backgroundColor: brand.c }]}>
      {svg ? <SvgPicture svg={svg} size={10} fallback={letters} /> : letters}
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { width: 18, height: 18, borderRadius: 5, alignItems: 'center', justifyContent: 'center' },
  letters: { color: '#fff', fontSize: 9, lineHeight: 12, fontWeight: '700' },
  onPale: { color: '#15151a' },
});
