import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { computerScreenRoute } from '../computerRoutes';
import { LiveFrameView } from '../live-frame/LiveFrameView';
import type { LiveFrameStatus } from '../live-frame/liveFrames';
import { type ChosenComputer, useLocalDeviceSelection } from '../run-location/localDeviceSelection';
import { ComputerLiveCard, cardRatio } from './ComputerLiveCard';
import { type ComputerFrame, type ComputerUsePanelState, useComputerUse } from './computerUseStore';
import type { LocalHandoff } from './handoffStore';
import { PointerMarker } from './PointerMarker';

type ComputerUsePanelProps = {
  conversationId: string;
  reply: ChatRow;
  streaming: boolean;
  /** What the assistant asks the user to do; null in all but the newest reply. */
  handoff: LocalHandoff | null;
};

type Size = { readonly width: number; readonly height: number };
const NO_SIZE: Size = { width: 0, height: 0 };

/** A step in a browser shows the live picture of that browser, even if its screenshot shows the whole screen. */
const watchedSource = ({ source, tool }: ComputerFrame) =>
  source === 'browser' || tool === 'browser' ? 'browser' : 'screen';

const CONNECTION_PROBLEMS = ['reconnecting', 'disconnected', 'stopped'] as const;

/**
 * Returns the computer that the chat was set to when the turn began, because tool steps don't always name
 * theirs.
 */
function useTurnComputer(conversationId: string, turnId: string): ChosenComputer | null {
  const { device } = useLocalDeviceSelection(conversationId);
  const remembered = useRef<{ turnId: string; device: ChosenComputer }>(null);
  if (device && remembered.current?.turnId !== turnId) remembered.current = { turnId, device };
  return remembered.current?.turnId === turnId ? remembered.current.device : null;
}

/** The card below a reply that worked on a linked computer. It shows the screen live while the reply runs. */
export function ComputerUsePanel({ conversationId, reply, streaming, handoff }: ComputerUsePanelProps) {
  const { panel, isActive } = useComputerUse(conversationId, reply);
  if (!panel) return null;
  const isWorking = isActive && streaming;
  return <UsedComputer {...{ conversationId, panel, isWorking, handoff }} />;
}

type UsedComputerProps = Pick<ComputerUsePanelProps, 'conversationId' | 'handoff'> & {
  panel: ComputerUsePanelState;
  isWorking: boolean;
};

function UsedComputer({ conversationId, panel, isWorking, handoff }: UsedComputerProps) {
  const { t } = useTranslation();
  const chosen = useTurnComputer(conversationId, panel.turnId);
  const [liveSize, setLiveSize] = useState<Size | null>(null);
  const [status, setStatus] = useState<LiveFrameStatus>('waiting');

  const { frame, screenshot } = panel;
  const deviceId = panel.deviceId || chosen?.device_id || '';
  const needsUser = handoff && (!handoff.device_id || !deviceId || handoff.device_id === deviceId);
  const isWatched = isWorking && !needsUser;
  const problem = isWatched ? CONNECTION_PROBLEMS.find((value) => value === status) : undefined;
  const isPictured = screenshot !== null || liveSize !== null;
  const picture = liveSize ?? screenshot ?? NO_SIZE;
  const name = frame.computer || (chosen?.device_id === deviceId && chosen.name) || '';

  const tone = () => {
    if (isWorking && needsUser) return 'attention';
    return isWatched && isPictured && !problem ? 'live' : 'idle';
  };
  const stateText = () => {
    if (needsUser) return t('computer.statusNeedYou');
    if (!isWorking) return t('chat.computerUseDone');
    return problem && t(`liveFrame.${problem}`);
  };
  return (
    <ComputerLiveCard
      tone={tone()}
      name={name || t('computer.myComputer')}
      state={stateText()}
      actionLabel={t(isWorking ? 'chat.computerUseTakeOver' : 'chat.computerUseOpen')}
      onOpen={
        deviceId
          ? () => pushPage(computerScreenRoute({ device_id: deviceId, name }, conversationId))
          : undefined
      }
      ratio={isWatched ? cardRatio(picture) : undefined}
      pictured={isPictured}
      pictureKey={`device:${deviceId}:${watchedSource(frame)}`}
    >
      {isWatched && (
        <WatchedScreen
          panel={panel}
          deviceId={deviceId}
          picture={picture}
          onFrameSize={setLiveSize}
          onStatusChange={setStatus}
        />
      )}
    </ComputerLiveCard>
  );
}

type WatchedScreenProps = {
  panel: ComputerUsePanelState;
  deviceId: string;
  picture: Size;
  onFrameSize: (size: Size) => void;
  onStatusChange: (status: LiveFrameStatus) => void;
};

function WatchedScreen({ panel, deviceId, picture, ...callbacks }: WatchedScreenProps) {
  const { frame, screenshot } = panel;
  const { t } = useTranslation();
  const [stage, setStage] = useState(NO_SIZE);
  return (
    <View style={StyleSheet.absoluteFill} onLayout={({ nativeEvent }) => setStage(nativeEvent.layout)}>
      <LiveFrameView
        kind="device"
        deviceId={deviceId}
        source={watchedSource(frame)}
        keepLast
        showStatus={false}
        initialFrame={screenshot ?? undefined}
        accessibilityLabel={t('chat.computerUseTitle')}
        {...callbacks}
      />
      <PointerMarker frame={frame} coordinates={screenshot ?? picture} picture={picture} stage={stage} />
    </View>
  );
}
