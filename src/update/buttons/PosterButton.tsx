import { FillButton, type FillButtonColors } from './FillButton';

export type PosterAction = {
  label: string;
  onPress?: () => void;
  progress?: number;
};

const PRIMARY_COLORS: FillButtonColors = {
  fill: '#f2f2f7',
  onFill: '#15151a',
  track: 'rgba(255,255,255,0.18)',
  onTrack: '#fff',
};
const QUIET_COLORS: FillButtonColors = { ...PRIMARY_COLORS, fill: 'rgba(255,255,255,0.16)', onFill: '#fff' };
const SHAPE = { height: 50, borderRadius: 14, paddingHorizontal: 16 };

export const PosterButton = ({ action, quiet = false }: { action: PosterAction; quiet?: boolean }) => (
  <FillButton
    label={action.label}
    onPress={action.onPress}
    progress={quiet ? undefined : action.progress}
    colors={quiet ? QUIET_COLORS : PRIMARY_COLORS}
    shape={SHAPE}
    pressedOpacity={0.75}
  />
);
