import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { asHref } from '@/navigation/openRoutes';
import { computerScreenRoute } from '../computerRoutes';
import { LiveFrameView } from '../live-frame/LiveFrameView';
import type { LiveFrameStatus } from '../live-frame/liveFrameRun';
import { ComputerLiveCard, cardRatio } from './ComputerLiveCard';
import { type ComputerFrame, type ComputerUsePanelState, useComputerUse } from './computerUseStore';
import type { LocalHandoff } from './handoffStore';
import { PointerMarker } from './PointerMarker';

type ComputerUsePanelProps = {
  conversationId: string;
  reply: ChatRow;
  streaming: boolean;
  /** What the assistant waits for, when this is the newest reply. */
  handoff: LocalHandoff | null;
};

type Size = { readonly width: number; readonly height: number };
const NO_SIZE: Size = { width: 0, height: 0 };

/** A browser that is worked in is watched by itself, also where the step shows the whole screen. */
const watchedSource = ({ source, tool }: ComputerFrame) =>
  source === 'browser' || tool === 'browser' ? 'browser' : 'screen';

const TROUBLES = ['reconnecting', 'disconnected', 'stopped'] as const;

/** The screen on which the assistant works for a reply. */
export function ComputerUsePanel(props: ComputerUsePanelProps) {
  const { conversationId, reply, streaming, handoff } = props;
  const { t } = useTranslation();
  const router = useRouter();
  const { panel, isActive } = useComputerUse(conversationId, reply);
  const [liveSize, setLiveSize] = useState<Size | null>(null);
  const [status, setStatus] = useState<LiveFrameStatus>('waiting');
  if (!panel) return null;

  const { frame, screenshot, deviceId } = panel;
  const isWorking = isActive && streaming;
  const isWaiting = handoff && (!handoff.device_id || !deviceId || handoff.device_id === deviceId);
  const isWatched = isWorking && !isWaiting;
  const trouble = isWatched ? TROUBLES.find((one) => one === status) : undefined;
  const isPictured = screenshot !== null || liveSize !== null;
  const picture = liveSize ?? screenshot ?? NO_SIZE;
  const name = frame.computer ?? '';

  const state = () => {
    if (isWaiting) return t('computer.statusNeedYou');
    if (!isWorking) return t('chat.computerUseDone');
    return trouble && t(`liveFrame.${trouble}`);
  };
  return (
    <ComputerLiveCard
      tone={isWorking && isWaiting ? 'attention' : isWatched && isPictured && !trouble ? 'live' : 'idle'}
      name={name || t('computer.myComputer')}
      state={state()}
      actionLabel={t(isWorking ? 'chat.computerUseTakeOver' : 'chat.computerUseOpen')}
      onOpen={
        deviceId
          ? () => router.push(asHref(computerScreenRoute({ device_id: deviceId, name }, conversationId)))
          : undefined
      }
      ratio={isWatched ? cardRatio(picture) : undefined}
      pictured={isPictured}
      pictureKey={`device:${deviceId}:${watchedSource(frame)}`}
    >
      {isWatched && (
        <WatchedScreen panel={panel} picture={picture} onFrameSize={setLiveSize} onStatusChange={setStatus} />
      )}
    </ComputerLiveCard>
  );
}

type WatchedScreenProps = {
  panel: ComputerUsePanelState;
  picture: Size;
  onFrameSize: (size: Size) => void;
  onStatusChange: (status: LiveFrameStatus) => void;
};

function WatchedScreen({ panel, picture, ...reports }: WatchedScreenProps) {
  const { frame, screenshot, deviceId } = panel;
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
        {...reports}
      />
      <PointerMarker frame={frame} coordinates={screenshot ?? picture} picture={picture} stage={stage} />
    </View>
  );
}
