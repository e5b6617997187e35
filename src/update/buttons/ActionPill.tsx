import { useTheme } from '@/ui/theme/ThemeProvider';
import { FillButton, type FillButtonProps } from './FillButton';

const SHAPE = { height: 48, borderRadius: 12, paddingHorizontal: 16 };

type ActionPillProps = Pick<FillButtonProps, 'label' | 'onPress' | 'progress'> & { secondary?: boolean };

/** A button for pages in the app's own colours. `PosterButton` is the one for posters. */
export function ActionPill({ secondary = false, ...action }: ActionPillProps) {
  const { ink, onInk, surfaceHi, text } = useTheme().colors;
  const main = { fill: ink, onFill: onInk, track: surfaceHi, onTrack: text };
  const colors = secondary ? { ...main, fill: surfaceHi, onFill: text } : main;
  return <FillButton {...action} colors={colors} shape={SHAPE} pressedOpacity={0.7} />;
}
