/*
 * Draws a usage limit as a labelled bar whose colour changes as the limit comes near. UsageLimit
 * decides whether the whole block can be tapped, and LimitContent draws it either way. The texts
 * arrive formatted; only the bar's width and colour are worked out here, from `ratio`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { progressBar } from '@/ui/controls/progressBar';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { LIMIT_WARN_AT } from '@/usage/credits/balance';

/**
 * Each colour has a shade for both schemes, selected by the theme's `scheme`.
 */
const WARNING_COLORS = { light: '#e9a213', dark: '#f0b23a' };
const ALARM_COLORS = { light: '#d64545', dark: '#f47d7d' };

type UsageLimitProps = {
  label: string;
  /** The used part, from 0 to 1. */
  ratio: number;
  /** Below the bar, such as "20 / 100". */
  value?: string;
  /** After `value`, such as "Resets in 2 h". */
  sub?: string;
  /** Above the bar, such as "20% used". */
  right: string;
  /** Below the bar, at its end. */
  detailRight?: ReactNode;
  onPress?: () => void;
};

/**
 * `onPress` is split off so that the content never handles presses itself. It only learns through
 * `isLink` that something around it does.
 */
export function UsageLimit({ onPress, ...limit }: UsageLimitProps) {
  if (!onPress) return <LimitContent {...limit} />;
  return (
    <Touchable onPress={onPress} style={styles.press}>
      <LimitContent {...limit} isLink />
    </Touchable>
  );
}

type LimitContentProps = Omit<UsageLimitProps, 'onPress'> & { isLink?: boolean };

function LimitContent({ label, ratio, value, sub, right, detailRight, isLink = false }: LimitContentProps) {
  const { colors, scheme } = useTheme();
  const [warnAt, alarmAt] = LIMIT_WARN_AT;
  // `ratio || 0` turns NaN, as from 0 / 0, into 0, since Math.min and Math.max would pass it on.
  // Values outside the range are cut off: 1.3 fills the bar, and -0.2 leaves it empty.
  const filledPart = Math.max(0, Math.min(1, ratio || 0));
  // A threshold belongs to the higher level: a part equal to `warnAt` already has the warning
  // colour, and one equal to `alarmAt` the alarm colour. This relies on `warnAt` being the smaller
  // one.
  const color =
    filledPart < warnAt ? colors.text : (filledPart < alarmAt ? WARNING_COLORS : ALARM_COLORS)[scheme];
  // Missing or empty texts are dropped, so no dot is left over when only one of the two is given.
  const detail = [value, sub].filter(Boolean).join(' · ');
  // Inside a link, the bar is hidden from screen readers and isn't an element of its own, as the
  // touchable around it is what they focus. `accessible` and `aria-valuetext` must follow the
  // spread of progressBar, or its values could override them.
  return (
    <View style={styles.limit}>
      <View style={[styles.line, styles.wrapping]}>
        <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
        <View style={[styles.line, styles.end]}>
          <Text style={[styles.detail, { color: colors.textDim }]}>{right}</Text>
          {isLink && <Ionicons name="chevron-forward" size={14} color={colors.textDim} />}
        </View>
      </View>
      <View
        aria-hidden={isLink}
        {...progressBar(label, filledPart * 100)}
        accessible={!isLink}
        aria-valuetext={[value, right, sub].filter(Boolean).join(' · ')}
        style={[styles.bar, { backgroundColor: colors.borderHi }]}
      >
        <View
          style={[
            styles.bar,
            { width: `${filledPart * 100}%`, backgroundColor: color },
            filledPart > 0 && styles.visible,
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

/**
 * `visible` is as wide as the bar is high, so even a tiny used part shows as a round dot. It is
 * applied only above 0, so that an unused limit stays empty.
 */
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
