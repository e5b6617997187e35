import type { ReactNode } from 'react';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ComposerButtonProps = {
  accessibilityLabel: string;
  onPress: () => void;
  onPressIn?: () => void;
  disabled?: boolean;
};

export function ComposerIconButton({
  disabled = false,
  children,
  ...buttonProps
}: ComposerButtonProps & { children: ReactNode }) {
  const { colors, ui } = useTheme();
  return (
    <Touchable
      {...buttonProps}
      disabled={disabled}
      accessibilityState={{ disabled }}
      hitSlop={6}
      rippleBorderless
      style={[createChatLayoutStyles(colors).assistantComposerIcon, disabled && ui.btnDisabled]}
    >
      {children}
    </Touchable>
  );
}

function GlyphButton({ icon, size, ...buttonProps }: ComposerButtonProps & { icon: IconName; size: number }) {
  const { colors } = useTheme();
  return (
    <ComposerIconButton {...buttonProps}>
      <Ionicons name={icon} size={size} color={colors.text} />
    </ComposerIconButton>
  );
}

export const ComposerAddButton = (buttonProps: ComposerButtonProps) => (
  <GlyphButton {...buttonProps} icon="add" size={22} />
);

export const ComposerMicButton = (buttonProps: ComposerButtonProps) => (
  <GlyphButton {...buttonProps} icon="mic-outline" size={20} />
);

type SendButtonProps = {
  accessibilityLabel: string;
  onPress: () => void;
  enabled: boolean;
  busy?: boolean;
};

export function ComposerSendButton({ accessibilityLabel, onPress, enabled, busy = false }: SendButtonProps) {
  const { colors } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const disabled = busy || !enabled;
  return (
    <Touchable
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{ disabled, busy }}
      disabled={disabled}
      hitSlop={5}
      onPress={onPress}
      style={[styles.sendCircle, !enabled && !busy && styles.sendCircleDisabled]}
    >
      {busy ? (
        <Spinner color={colors.bg} />
      ) : (
        <Ionicons name="arrow-up" size={18} color={enabled ? colors.bg : colors.textFaint} />
      )}
    </Touchable>
  );
}
