/*
 * Provides the controls at the bottom edge of a remote picture: the dock that places them, a plain
 * button, a pill with a state and an action, and the round keyboard button. The dock takes the
 * keyboard button as a separate slot, because its place depends on the layout. None of these
 * components keeps state; labels, disabled flags and the open keyboard come from the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { floatingLook, headerDisc } from '@/ui/header/headerDisc';
import { MaterialCommunityIcons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { StatusDot, type StatusTone } from './StatusDot';

type ComputerDockProps = {
  children?: ReactNode;
  /** The button that opens the keyboard. */
  keyboard?: ReactNode;
  /** The keyboard button is above the other content instead of beside it. */
  stacked?: boolean;
};

/** Floats at the bottom of a remote picture. */
export function ComputerDock({ children, keyboard, stacked = false }: ComputerDockProps) {
  // `box-none` lets touches between the controls through to what lies beneath, which matters
  // because the dock spans nearly the full width. In a row the keyboard button follows the
  // children; stacked, it gets its own line above them at the right edge. Children are wrapped
  // only in a row, where they have to share the width with the button.
  return (
    <View pointerEvents="box-none" style={[styles.dock, stacked ? styles.stack : styles.row]}>
      {stacked && keyboard && (
        <View pointerEvents="box-none" style={styles.end}>
          {keyboard}
        </View>
      )}
      {stacked ? children : children && <View style={styles.slot}>{children}</View>}
      {!stacked && keyboard}
    </View>
  );
}

type DockButtonProps = { label: string; disabled?: boolean; onPress: () => void };

/**
 * The touch target is 44 points high: 32 for the button plus 6 above and 6 below.
 */
export function DockButton({ label, disabled, onPress }: DockButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityState={{ disabled }}
      disabled={disabled}
      hitSlop={{ top: 6, bottom: 6, left: 4, right: 4 }}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colors.ink },
        (disabled || pressed) && styles.faded,
      ]}
    >
      <Text numberOfLines={1} style={{ fontSize: 13, fontWeight: '600', color: colors.onInk }}>
        {label}
      </Text>
    </Touchable>
  );
}

/**
 * Without `tone` the dot is left out and the pill starts with its label.
 */
type DockPillProps = {
  tone?: StatusTone;
  label: string;
  actionLabel: string;
  actionDisabled?: boolean;
  onAction: () => void;
};

/**
 * Only the action can be pressed, not the whole pill. Its touch area grows by 4 points above,
 * below and to the right, but not to the left, where it would reach over the rule towards the
 * label.
 */
export function DockPill({ tone, label, actionLabel, actionDisabled, onAction }: DockPillProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.pill, floatingLook(colors)]}>
      <View style={styles.state}>
        {tone && <StatusDot tone={tone} />}
        <Text numberOfLines={1} style={[styles.label, { color: colors.text }]}>
          {label}
        </Text>
      </View>
      <View style={[styles.rule, { backgroundColor: colors.borderHi }]} />
      <Touchable
        accessibilityState={{ disabled: actionDisabled }}
        disabled={actionDisabled}
        hitSlop={{ top: 4, bottom: 4, right: 4 }}
        onPress={onAction}
        style={({ pressed }) => [styles.action, (actionDisabled || pressed) && styles.dimmed]}
      >
        <Text numberOfLines={1} style={{ fontSize: 14, fontWeight: '600', color: colors.text }}>
          {actionLabel}
        </Text>
      </Touchable>
    </View>
  );
}

type KeyboardFabProps = { open?: boolean; disabled?: boolean; onPress: () => void };

/**
 * `open` switches the icon and the spoken label together, so both name what the next press does.
 * The press itself changes nothing here: the caller has to pass the new `open`.
 */
export function KeyboardFab({ open = false, disabled, onPress }: KeyboardFabProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={t(open ? 'computerScreen.hideKeyboard' : 'computerScreen.keyboard')}
      accessibilityState={{ disabled }}
      disabled={disabled}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [headerDisc(colors), (disabled || pressed) && styles.faded]}
    >
      <MaterialCommunityIcons
        name={open ? 'keyboard-close' : 'keyboard-outline'}
        size={20}
        color={colors.text}
      />
    </Touchable>
  );
}

/**
 * `slot`, `pill`, `state` and `label` all need `flexShrink`, since React Native doesn't shrink
 * views by default. Together they let a long label be cut off while the action and the keyboard
 * button keep their width.
 */
const styles = StyleSheet.create({
  dock: { position: 'absolute', left: 14, right: 14, bottom: 16, alignItems: 'center' },
  row: { flexDirection: 'row', justifyContent: 'center', gap: 8 },
  stack: { gap: 10 },
  slot: { flexShrink: 1 },
  end: { alignSelf: 'stretch', alignItems: 'flex-end' },
  button: {
    height: 32,
    minWidth: 56,
    borderRadius: 16,
    paddingHorizontal: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pill: {
    height: 36,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 18,
    paddingLeft: 14,
  },
  state: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  label: { flexShrink: 1, fontSize: 14, fontWeight: '500' },
  rule: { width: StyleSheet.hairlineWidth, height: 16, marginLeft: 12 },
  action: {
    height: 36,
    minWidth: 56,
    alignItems: 'center',
    justifyContent: 'center',
    paddingLeft: 12,
    paddingRight: 14,
  },
  faded: { opacity: 0.55 },
  dimmed: { opacity: 0.5 },
});
