import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { VOICE_BLUE } from '../voiceBlue';
import { isSounding } from './callStatus';
import { useSharedVoiceCall } from './session/sharedCall';

const withOpacity = (color: string, opacity: number) =>
  color +
  Math.round(opacity * 255)
    .toString(16)
    .padStart(2, '0');

export function useLiveBarsLook() {
  const { colors } = useTheme();
  const active = useSharedVoiceCall(isSounding);
  const isSilent = useSharedVoiceCall(({ muted, state }) => muted && state !== 'speaking');
  return { active, color: isSilent ? colors.textFaint : VOICE_BLUE };
}

const TEXT_HEIGHT = 20;

/** Size of a row with one line of text, which grows with the user's font size. */
export function useSingleLine(minHeight: number) {
  const factor = useFontFactor();
  const height = Math.max(minHeight, TEXT_HEIGHT * factor);
  // React Native multiplies the line height by the font factor, so divide by it here.
  return { height, line: { lineHeight: height / factor } };
}

export function useTints() {
  const { colors, scheme } = useTheme();
  const opacity = scheme === 'dark' ? 0.22 : 0.12;
  return { blue: withOpacity(VOICE_BLUE, opacity), red: withOpacity(colors.danger, opacity) };
}
