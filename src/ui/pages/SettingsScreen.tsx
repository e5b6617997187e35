import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SettingsScreenProps = {
  title: string;
  center?: ReactNode;
  right?: ReactNode;
  /** `right` is a single round button. */
  oneButton?: boolean;
  onBack?: () => void;
  /** A main section of the app: has the sidebar button in place of a back button. */
  isSection?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Bottom padding for a keyboard that doesn't resize the page. */
  keyboardHeight?: number;
  children: ReactNode;
};

/** Children need a scroll view of their own, with the content style `settingsLayout.body`. */
export function SettingsScreen({
  title,
  center,
  right,
  oneButton,
  onBack,
  isSection = false,
  style,
  keyboardHeight = 0,
  children,
}: SettingsScreenProps) {
  const { colors } = useTheme();
  const { top, left, right: rightInset } = useSafeAreaInsets();
  const insets = { paddingTop: top, paddingLeft: left, paddingRight: rightInset };
  return (
    <View
      style={[
        styles.fill,
        { backgroundColor: pageSurfaces(colors).page },
        insets,
        { paddingBottom: keyboardHeight },
        style,
      ]}
    >
      <ScreenHeader
        title={title}
        center={center}
        showBack={!isSection}
        left={<DrawerButton />}
        right={right}
        oneButton={oneButton}
        onBack={onBack}
        divider={false}
      />
      <View style={styles.fill}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });

export const settingsLayout = StyleSheet.create({
  body: {
    width: '100%',
    maxWidth: 600,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingTop: 12,
    paddingBottom: 48,
  },
  inset: { marginHorizontal: 16 },
});
