import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { actionSlop, createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Touchable } from '@/ui/controls/Touchable';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ActionProps = {
  label: string;
  disabled?: boolean;
  onPress: () => void;
  children: ReactNode;
};

export function ReplyAction({ label, disabled = false, onPress, children }: ActionProps) {
  const { colors, ui } = useTheme();
  return (
    <Touchable
      rippleBorderless
      accessibilityLabel={label}
      accessibilityState={{ disabled }}
      disabled={disabled}
      hitSlop={actionSlop}
      onPress={onPress}
      style={({ pressed }) => [
        createChatLayoutStyles(colors).actionBtn,
        disabled && ui.btnDisabled,
        pressed && styles.pressed,
      ]}
    >
      {children}
    </Touchable>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.6 } });
