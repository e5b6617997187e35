import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ListPageProps = {
  /** For pages without cards, which have another background. */
  plain?: boolean;
  children: ReactNode;
};

export function ListPage({ plain = false, children }: ListPageProps) {
  const { colors } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  const insets = { paddingTop: top, paddingLeft: left, paddingRight: right };
  const backgroundColor = plain ? colors.bg : pageSurfaces(colors).page;
  return <View style={[styles.fill, { backgroundColor }, insets]}>{children}</View>;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
