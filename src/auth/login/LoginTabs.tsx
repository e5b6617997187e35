/*
 * Draws a row of two tabs for choosing between signing in with a code and with a password. The
 * parent holds the selection: a press only reports the key through `onChange`, and the marked tab
 * changes when a new `value` comes back.
 */
import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { loginCopy } from './loginCopy';

export type LoginTab = 'code' | 'password';

type Props = { value: LoginTab; onChange: (tab: LoginTab) => void };

export function LoginTabs({ value, onChange }: Props) {
  const copy = useCopy(loginCopy);
  const { colors } = useTheme();
  // `as const` keeps the keys as the literals "code" and "password". As plain strings they
  // wouldn't be accepted by `onChange`.
  const tabs = [
    { key: 'code', label: copy.phoneTab },
    { key: 'password', label: copy.emailTab },
  ] as const;
  return (
    <View {...arrowKeys} accessibilityRole="tablist" style={styles.tabs}>
      {tabs.map(({ key, label }) => {
        // Sets the text's colour and weight, the underline's colour and the state announced to
        // screen readers. The underline is present on both tabs, so selecting one doesn't shift
        // its label.
        const selected = key === value;
        return (
          <Touchable
            key={key}
            accessibilityRole="tab"
            accessibilityState={{ selected }}
            onPress={() => onChange(key)}
            style={styles.tab}
          >
            <Text
              style={[
                styles.tabText,
                { color: selected ? colors.text : colors.textDim, fontWeight: selected ? '700' : '500' },
              ]}
            >
              {label}
            </Text>
            <View style={[styles.underline, selected && { backgroundColor: colors.accent }]} />
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', gap: 8, marginBottom: 18 },
  tab: { flexGrow: 1, flexShrink: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center', gap: 6 },
  tabText: { fontSize: 16, textAlign: 'center' },
  underline: { width: 28, height: 2, borderRadius: 1 },
});
