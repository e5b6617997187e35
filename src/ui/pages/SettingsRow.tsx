import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SettingsRowProps = {
  label: string;
  labelLines?: number;
  detail?: string;
  /** The current value, shown after the detail. Null while loading: the line stays empty but keeps its height. */
  value?: string | null;
  detailLines?: number;
  icon?: IconName;
  leading?: ReactNode;
  trailing?: ReactNode;
  onPress?: () => void;
  /** Draws no line below. */
  last?: boolean;
  busy?: boolean;
  disabled?: boolean;
  danger?: boolean;
  /** Shows a green dot before the detail. */
  online?: boolean;
};

export function SettingsRow(props: SettingsRowProps) {
  const { icon, leading, onPress, last = false, busy = false, disabled = false } = props;
  const { colors } = useTheme();
  const frame = [
    styles.row,
    !!(icon || leading) && styles.withIcon,
    !last && [styles.line, { borderBottomColor: colors.border }],
  ];
  if (!onPress) {
    return (
      <View style={frame}>
        <RowContent {...props} />
      </View>
    );
  }
  return (
    <Touchable
      once
      accessibilityState={{ disabled, busy }}
      disabled={disabled}
      onPress={onPress}
      style={frame}
    >
      <RowContent {...props} />
    </Touchable>
  );
}

function RowContent({
  label,
  labelLines,
  detail,
  value,
  detailLines,
  icon,
  leading,
  trailing,
  busy,
  danger,
  online,
}: SettingsRowProps) {
  const { colors } = useTheme();
  const color = danger ? colors.danger : colors.text;
  const secondary = [detail, value].filter(Boolean).join(' · ') || (value === null ? '\u00a0' : '');
  return (
    <>
      {(icon || leading) && (
        <View style={styles.icon}>{icon ? <Ionicons name={icon} size={20} color={color} /> : leading}</View>
      )}
      <View style={styles.texts}>
        <Text numberOfLines={labelLines} style={[styles.label, { color }]}>
          {label}
        </Text>
        {secondary !== '' && (
          <View style={styles.secondary}>
            {online && <View style={[styles.dot, { backgroundColor: colors.success }]} />}
            <Text numberOfLines={detailLines} style={[styles.detail, { color: colors.textDim }]}>
              {secondary}
            </Text>
          </View>
        )}
      </View>
      {trailing}
      {busy && <Spinner />}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 12,
    // The card would clip the browser's focus ring.
    outlineOffset: -2,
  },
  withIcon: { minHeight: 60, gap: 12, paddingVertical: 10 },
  line: { borderBottomWidth: StyleSheet.hairlineWidth },
  icon: { width: 24, height: 24, flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
  label: { fontSize: 16, lineHeight: 22 },
  secondary: { marginTop: 2, flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  dot: { width: 6, height: 6, borderRadius: 3, flexShrink: 0 },
  detail: { flexShrink: 1, minWidth: 0, fontSize: 14, lineHeight: 19 },
});
