import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type CenteredPageProps = {
  icon: IconName;
  title: string;
  text?: string | null;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

export function CenteredPage({ icon, title, text, children, style }: CenteredPageProps) {
  const { colors } = useTheme();
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.middle} keyboardShouldPersistTaps="handled">
      <View style={[styles.column, style]}>
        <View
          aria-hidden
          importantForAccessibility="no-hide-descendants"
          style={[styles.disc, { backgroundColor: colors.accentSoft }]}
        >
          <Ionicons name={icon} size={26} color={colors.text} />
        </View>
        <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
        {!!text && <Text style={[styles.text, { color: colors.textDim }]}>{text}</Text>}
        {children}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 16 },
  column: { width: '100%', maxWidth: 380, alignItems: 'center', gap: 12 },
  disc: { width: 56, height: 56, borderRadius: 28, alignItems: 'center', justifyContent: 'center' },
  title: {
    maxWidth: '100%',
    fontSize: 18,
    lineHeight: 25,
    fontWeight: '600',
    textAlign: 'center',
    marginTop: 4,
  },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
