import { View } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type StatusTone = 'live' | 'attention' | 'idle';

const SIZE = 7;

export function StatusDot({ tone }: { tone: StatusTone }) {
  const { colors } = useTheme();
  const backgroundColor = { live: colors.success, attention: colors.warning, idle: colors.textFaint }[tone];
  return <View style={{ width: SIZE, height: SIZE, borderRadius: SIZE / 2, backgroundColor }} />;
}
