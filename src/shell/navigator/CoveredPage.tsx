import { useIsFocused } from 'expo-router';
import type { ReactElement } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { inertWhile } from '@/ui/layout/inertWhile';

/** Browsers keep covered pages in the document, where the keyboard and screen readers could reach them. */
function CoveredPage({ children }: { children: ReactElement }) {
  return (
    <View {...inertWhile(!useIsFocused())} style={styles.fill}>
      {children}
    </View>
  );
}

/** A `screenLayout` for navigators. Phones remove covered pages by themselves. */
export const coveredPageLayout =
  Platform.OS === 'web'
    ? ({ children }: { children: ReactElement }) => <CoveredPage>{children}</CoveredPage>
    : undefined;

const styles = StyleSheet.create({ fill: { flex: 1 } });
