import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { progressBar } from '@/ui/controls/progressBar';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { LIMIT_WARN_AT } from '@/usage/credits/balance';

const WARNING = { light: '#e9a213', dark: '#f0b23a' };
const ALARM = { light: '#d64545', dark: '#f47d7d' };

type UsageLimitProps = {
  label: string;
  ratio: number;
  value?: string;
  sub?: string;
  right: string;
  detailRight?: ReactNode;
  onPress?: () => void;
};

export function UsageLimit({ onPress, ...limit }: UsageLimitProps) {
  if (!onPress) return <LimitContent {...limit} />;
  return (
    <Touchable onPress={onPress} style={styles.press}>
      <LimitContent {...limit} leads />
    </Touchable>
  );
}

type LimitContentProps = Omit<UsageLimitProps, 'onPress'> & { leads?: boolean };

function LimitContent({ label, ratio, value, sub, right, detailRight, leads = false }: LimitContentProps) {
  const { colors, scheme } = useTheme();
  const [warnAt, alarmAt] = LIMIT_WARN_AT;
  const share = Math.max(0, Math.min(1, ratio || 0));
  const color = share < warnAt ? colors.text : (share < alarmAt ? WARNING : ALARM)[scheme];
  const detail = [value, sub].filter(Boolean).join(' · ');
  return (
    <View style={styles.limit}>
      <View style={[styles.line, styles.wrapping]}>
        <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
        <View style={[styles.line, styles.end]}>
          <Text style={[styles.detail, { color: colors.textDim }]}>{right}</Text>
          {leads && <Ionicons name="chevron-forward" size={14} color={colors.textDim} />}
        </View>
      </View>
      <View
        aria-hidden={leads}
        {...progressBar(label, share * 100)}
        accessible={!leads}
        aria-valuetext={[value, right, sub].filter(Boolean).join(' · ')}
        style={[styles.bar, { backgroundColor: colors.borderHi }]}
      >
        <View
          style={[
            styles.bar,
            { width: `${share * 100}%`, backgroundColor: color },
            share > 0 && styles.visible,
          ]}
        />
      </View>
      {(detail !== '' || detailRight) && (
        <View style={[styles.line, styles.wrapping]}>
          <Text style={[styles.detail, styles.shrinking, { color: colors.textDim }]}>{detail}</Text>
          {detailRight && <View style={styles.end}>{detailRight}</View>}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  press: { minHeight: 44, justifyContent: 'center' },
  limit: { gap: 8 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  wrapping: { flexWrap: 'wrap', rowGap: 0 },
  end: { marginLeft: 'auto' },
  label: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  bar: { height: 6, borderRadius: 3 },
  visible: { minWidth: 6 },
  detail: { fontSize: 14, lineHeight: 20 },
  shrinking: { flexShrink: 1 },
});
