import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ListPageProps = {
  /** Its rows are no cards, but stand on the page itself. */
  plain?: boolean;
  children: ReactNode;
};

/** Frame of the pages made of cards, each with a header of its own. */
export function ListPage({ plain = false, children }: ListPageProps) {
  const { colors } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  const insets = { paddingTop: top, paddingLeft: left, paddingRight: right };
  const backgroundColor = plain ? colors.bg : pageSurfaces(colors).page;
  return <View style={[styles.fill, { backgroundColor }, insets]}>{children}</View>;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
