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
import { type DerivedScreen, retryLabel, type ScreenContext, screenPanel } from './screenState';

const MARGIN_TOP = 10;

type ScreenNotesProps = {
  derived: DerivedScreen;
  context: ScreenContext;
  screen: DeviceScreenState;
  isShared: boolean;
  retryDisabled: boolean;
  isViewOnlyHinted: boolean;
  topInset: number;
  onRetry: () => void;
};

const HINTS = { drag: 'computerScreen.dragHint', touch: 'computerScreen.touchHint' } as const;

function controlHint({ phase, isSlow, hint }: DeviceScreenState, canHold: boolean): TextKey | null {
  if (phase === 'waiting') return 'computerScreen.waitingForAi';
  if (phase === 'connecting' && isSlow) return 'computerScreen.preparingControl';
  if (hint === 'touch' && canHold) return 'computerScreen.touchHintHold';
  return hint && HINTS[hint];
}

/** What is shown over the picture, or instead of it. */
export function ScreenNotes(props: ScreenNotesProps) {
  const { derived, context, screen, isShared, retryDisabled, isViewOnlyHinted, topInset, onRetry } = props;
  const { t } = useTranslation();
  const copy = useComputersCopy();
  const top = MARGIN_TOP + topInset;
  if (derived.isServer) {
    return (
      <ComputerStatePanel
        icon={<StateIcon name="server-outline" />}
        title={copy.noScreen}
        body={copy.noScreenBody}
      />
    );
  }

  const { state } = derived;
  const panel = screenPanel(state, screen.isRecordingBlocked);
  if (panel) {
    const hasPicture = screen.size && !screen.isRecordingBlocked;
    if (state === 'reconnecting' && hasPicture) {
      return <ReconnectPill top={top} retryDisabled={retryDisabled} onRetry={onRetry} />;
    }
    const retry = retryLabel(state, isShared);
    const isOffline = panel.icon === 'away';
    return (
      <ComputerStatePanel
        spinner={panel.icon === 'spinner'}
        icon={isOffline ? <OfflineGlyph /> : <StateIcon name="desktop-outline" />}
        title={panel.title && t(panel.title)}
        body={isOffline ? copy.offlineBody : panel.body && t(panel.body)}
        onRetry={retry ? onRetry : undefined}
        retryLabel={retry ? t(retry) : undefined}
        retryDisabled={retryDisabled}
      />
    );
  }

  const { notice, inControl } = screen;
  if (notice) return <TopNote alert text={notice} top={top} />;
  if (isViewOnlyHinted && !inControl) return <ViewOnlyHint top={top} />;
  if (inControl) {
    const hint = controlHint(screen, context.availability?.hold === true);
    return hint && <TopNote text={t(hint)} top={top} />;
  }
  if (context.handoff?.reason) return <TopNote isFromAssistant text={context.handoff.reason} top={top} />;
  return state === 'in-use' && <TopNote text={t('computerScreen.inUse')} top={top} />;
}

function OfflineGlyph() {
  const { colors } = useTheme();
  return <DeviceGlyph size={24} color={colors.textDim} away knockout={useComputerPageColor()} />;
}
