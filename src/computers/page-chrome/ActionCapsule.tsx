/*
 * Draws the main button of a computer page and defines the status and action that the page's
 * headers receive. The action's kind selects a translated label and its weight. The pressable
 * button and its invisible double share the label component and the capsule style, so both follow
 * the same text width.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { floatingLook } from '@/ui/header/headerDisc';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { StatusTone } from './StatusDot';

export type ComputerPageStatus = { readonly tone: StatusTone; readonly label: string };

type ButtonProps = { readonly disabled: boolean; readonly onPress: () => void };

export type ComputerPageAction = ButtonProps & {
  readonly kind: 'takeOver' | 'handBack' | 'done';
  /**
   * `ComputerFloatingBack` spreads this into `KeyboardFab`, so the field names must match that
   * component's props. `ComputerPageHeader` doesn't draw it.
   */
  readonly keyboard?: ButtonProps & { readonly open: boolean };
};

const LABELS = {
  takeOver: 'computer.takeOver',
  handBack: 'computerScreen.handBack',
  done: 'browser.handoffDone',
} as const;

/** The page's main button, such as "Take control". With `ghost`, it is invisible and only takes up the same width. */
export function ActionCapsule({ action, ghost = false }: { action: ComputerPageAction; ghost?: boolean }) {
  const { t } = useTranslation();
  const { kind, disabled, onPress } = action;
  // Both branches below use this object, so a new label or weight changes the button and its ghost
  // alike.
  const capsule = { label: t(LABELS[kind]), strong: kind !== 'handBack' };
  if (!ghost) return <DockCapsule {...capsule} disabled={disabled} onPress={onPress} />;
  // The ghost has no height and takes no touches, and it is hidden from screen readers on both
  // platforms, so that the button isn't announced twice.
  return (
    <View
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      pointerEvents="none"
      style={styles.ghost}
    >
      <View style={[styles.capsule, styles.outline]}>
        <CapsuleLabel {...capsule} />
      </View>
    </View>
  );
}

type CapsuleProps = { label: string; strong?: boolean };

/**
 * The capsule is 36 points high, and `hitSlop` adds 4 above and 4 below, which makes a touch
 * target of 44.
 */
export function DockCapsule({ label, strong, disabled, onPress }: CapsuleProps & Partial<ButtonProps>) {
  const { colors } = useTheme();
  return (
    <Touchable
      once
      accessibilityLabel={label}
      accessibilityState={{ disabled }}
      disabled={disabled}
      hitSlop={{ top: 4, bottom: 4, left: 2, right: 2 }}
      onPress={onPress}
      style={({ pressed }) => [styles.capsule, floatingLook(colors), (disabled || pressed) && styles.faded]}
    >
      <CapsuleLabel label={label} strong={strong} />
    </Touchable>
  );
}

function CapsuleLabel({ label, strong }: CapsuleProps) {
  const { colors } = useTheme();
  return (
    <Text
      numberOfLines={1}
      style={{ fontSize: 14, lineHeight: 20, color: colors.text, fontWeight: strong ? '600' : '500' }}
    >
      {label}
    </Text>
  );
}

const styles = StyleSheet.create({
  capsule: {
    height: 36,
    borderRadius: 18,
    paddingHorizontal: 14,
    justifyContent: 'center',
  },
  outline: { borderWidth: StyleSheet.hairlineWidth, borderColor: 'transparent' },
  faded: { opacity: 0.55 },
  ghost: { height: 0, opacity: 0, overflow: 'hidden' },
});
