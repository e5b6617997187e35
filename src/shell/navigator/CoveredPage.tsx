import { useIsFocused } from 'expo-router';
import type { ReactElement } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { coveredBy } from '@/ui/layout/covered';

/** Browsers keep a page in the document while another one lies over it. */
function CoveredPage({ children }: { children: ReactElement }) {
  return (
    <View {...coveredBy(!useIsFocused())} style={styles.fill}>
      {children}
    </View>
  );
}

/** For the screens of a navigator: phones take away what isn't shown. */
export const coveredPages =
  Platform.OS === 'web'
    ? ({ children }: { children: ReactElement }) => <CoveredPage>{children}</CoveredPage>
    : undefined;

const styles = StyleSheet.create({ fill: { flex: 1 } });
