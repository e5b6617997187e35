import { Image } from 'expo-image';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { asHref } from '@/navigation/openRoutes';
import { computerScreenRoute } from '../computerRoutes';
import { ComputerLiveCard, cardRatio } from './ComputerLiveCard';
import { type ComputerFrame, type Screenshot, useComputerUse } from './computerUseStore';
import type { LocalHandoff } from './handoffStore';
import { PointerMarker } from './PointerMarker';

type ComputerUsePanelProps = {
  conversationId: string;
  reply: ChatRow;
  streaming: boolean;
  /** What the assistant waits for, when this is the newest reply. */
  handoff: LocalHandoff | null;
};

/** The screen on which the assistant works for a reply. */
export function ComputerUsePanel(props: ComputerUsePanelProps) {
  const { conversationId, reply, streaming, handoff } = props;
  const { t } = useTranslation();
  const router = useRouter();
  const { panel, isActive } = useComputerUse(conversationId, reply);
  if (!panel) return null;

  const { frame, screenshot, deviceId } = panel;
  const isWorking = isActive && streaming;
  const isWaiting = handoff && (!handoff.device_id || !deviceId || handoff.device_id === deviceId);
  const name = frame.computer ?? '';
  const picture = isWorking && !isWaiting ? screenshot : null;
  return (
    <ComputerLiveCard
      tone={!isWorking ? 'idle' : isWaiting ? 'attention' : picture ? 'live' : 'idle'}
      name={name || t('computer.myComputer')}
      state={isWaiting ? t('computer.statusNeedYou') : isWorking ? undefined : t('chat.computerUseDone')}
      actionLabel={t(isWorking ? 'chat.computerUseTakeOver' : 'chat.computerUseOpen')}
      onOpen={
        deviceId
          ? () => router.push(asHref(computerScreenRoute({ device_id: deviceId, name }, conversationId)))
          : undefined
      }
      ratio={cardRatio(picture)}
    >
      {picture && <Screen picture={picture} frame={frame} />}
    </ComputerLiveCard>
  );
}

function Screen({ picture, frame }: { picture: Screenshot; frame: ComputerFrame }) {
  const { t } = useTranslation();
  const [stage, setStage] = useState({ width: 0, height: 0 });
  return (
    <View style={StyleSheet.absoluteFill} onLayout={({ nativeEvent }) => setStage(nativeEvent.layout)}>
      <Image
        source={{ uri: picture.image }}
        contentFit="contain"
        accessibilityLabel={t('chat.computerUseTitle')}
        style={StyleSheet.absoluteFill}
      />
      <PointerMarker frame={frame} picture={picture} stage={stage} />
    </View>
  );
}
