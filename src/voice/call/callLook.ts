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

/** How the bars of the running call look. */
export function useBars() {
  const { colors } = useTheme();
  const active = useSharedVoiceCall(isSounding);
  const isSilent = useSharedVoiceCall(({ muted, state }) => muted && state !== 'speaking');
  return { active, color: isSilent ? colors.textFaint : VOICE_BLUE };
}

/** Of words at 14 points. */
const LINE = 20;

/** Heights of a bar with one line in its middle, which grows only for letters that need it. */
export function useBarLine(least: number) {
  const factor = useFontFactor();
  const height = Math.max(least, LINE * factor);
  // What is drawn larger by the factor.
  return { height, line: { lineHeight: height / factor } };
}

/** Behind a switch that is on. */
export function useTints() {
  const { colors, scheme } = useTheme();
  const opacity = scheme === 'dark' ? 0.22 : 0.12;
  return { blue: withOpacity(VOICE_BLUE, opacity), red: withOpacity(colors.danger, opacity) };
}
