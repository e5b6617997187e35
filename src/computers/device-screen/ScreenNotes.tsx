import { type TextKey, useTranslation } from '@/i18n/translation';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { DeviceGlyph } from '../ComputerGlyphs';
import { useComputersCopy } from '../computersCopy';
import { useComputerPageColor } from '../page-chrome/pageLook';
import {
  ComputerStatePanel,
  ReconnectPill,
  StateIcon,
  TopNote,
  ViewOnlyHint,
} from '../page-chrome/StatePanels';
import type { DeviceScreenState } from './deviceScreen';
import { retryLabel, type ScreenContext, type ScreenReading, screenPanel } from './screenState';

const FROM_TOP = 10;

type ScreenNotesProps = {
  reading: ScreenReading;
  context: ScreenContext;
  screen: DeviceScreenState;
  isShared: boolean;
  isAsking: boolean;
  isViewOnlyHinted: boolean;
  topInset: number;
  onRetry: () => void;
};

const HINTS = { drag: 'computerScreen.dragHint', touch: 'computerScreen.touchHint' } as const;

function noteOf({ phase, isSlow, hint, inControl }: DeviceScreenState, canHold: boolean): TextKey | null {
  if (!inControl) return null;
  if (phase === 'waiting') return 'computerScreen.waitingForAi';
  if (phase === 'connecting' && isSlow) return 'computerScreen.preparingControl';
  if (hint === 'touch' && canHold) return 'computerScreen.touchHintHold';
  return hint && HINTS[hint];
}

export function ScreenNotes(props: ScreenNotesProps) {
  const { reading, context, screen, isShared, isAsking, isViewOnlyHinted, topInset, onRetry } = props;
  const { t } = useTranslation();
  const copy = useComputersCopy();
  const top = FROM_TOP + topInset;
  if (reading.isServer) {
    return (
      <ComputerStatePanel
        icon={<StateIcon name="server-outline" />}
        title={copy.noScreen}
        body={copy.noScreenBody}
      />
    );
  }

  const { state } = reading;
  const panel = screenPanel(state, screen.isUnrecorded);
  if (panel) {
    const retry = retryLabel(state, isShared);
    if (state === 'reconnecting' && screen.size && !screen.isUnrecorded) {
      return <ReconnectPill top={top} retryDisabled={isAsking} onRetry={onRetry} />;
    }
    const isAway = panel.icon === 'away';
    return (
      <ComputerStatePanel
        spinner={panel.icon === 'spinner'}
        icon={isAway ? <AwayGlyph /> : <StateIcon name="desktop-outline" />}
        title={panel.title && t(panel.title)}
        body={isAway ? copy.offlineBody : panel.body && t(panel.body)}
        onRetry={retry ? onRetry : undefined}
        retryLabel={retry ? t(retry) : undefined}
        retryDisabled={isAsking}
      />
    );
  }

  const { notice, inControl } = screen;
  if (notice) return <TopNote alert text={notice} top={top} />;
  if (isViewOnlyHinted && !inControl) return <ViewOnlyHint top={top} />;
  const note = noteOf(screen, context.availability?.hold === true);
  const wait = state === 'in-use' ? t('computerScreen.inUse') : '';
  const reason = note || inControl ? '' : (context.handoff?.reason ?? '');
  const text = note ? t(note) : reason || (inControl ? '' : wait);
  return text !== '' && <TopNote text={text} isAssistants={reason !== ''} top={top} />;
}

function AwayGlyph() {
  const { colors } = useTheme();
  return <DeviceGlyph size={24} color={colors.textDim} away knockout={useComputerPageColor()} />;
}
