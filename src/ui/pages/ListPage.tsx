import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Frame of the pages made of cards, each with a header of its own. */
export function ListPage({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  const insets = { paddingTop: top, paddingLeft: left, paddingRight: right };
  return (
    <View style={[styles.fill, { backgroundColor: pageSurfaces(colors).page }, insets]}>{children}</View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
