import { StyleSheet } from 'react-native';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { VoiceGlyph } from './callGlyphs';

type ComposerVoiceCallButtonProps = {
  accessibilityLabel: string;
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
};

export function ComposerVoiceCallButton({
  accessibilityLabel,
  onPress,
  disabled = false,
  busy = false,
}: ComposerVoiceCallButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{ disabled, busy }}
      disabled={disabled || busy}
      hitSlop={5}
      onPress={onPress}
      style={[createChatLayoutStyles(colors).sendCircle, disabled && styles.disabled]}
    >
      {busy ? <Spinner color={colors.bg} /> : <VoiceGlyph color={colors.bg} />}
    </Touchable>
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.4 } });
