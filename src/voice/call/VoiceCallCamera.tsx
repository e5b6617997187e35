import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { askForAccess, readAccess } from '@/platform/files/systemPickers';
import { CallCamera } from '@/platform/video/CallCamera';
import type { CallCameraHandle } from '@/platform/video/callCameraTypes';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { grabFrames } from './cameraFrames';
import { useSharedVoiceCall } from './session/sharedCall';
import { cameraOff, sendFrame } from './session/voiceCall';
import { VOICE_COPY } from './voiceCopy';

type VoiceCallCameraProps = {
  facing: 'front' | 'back';
  onFlip: () => void;
  /** `isFinal`: the system won't ask again, so only the system settings help. */
  onDenied: (isFinal: boolean) => void;
  /** Only the picture, without the button and the explanation. */
  fullScreen?: boolean;
};

function useCameraGranted(onDenied: VoiceCallCameraProps['onDenied']): boolean {
  const [granted, setGranted] = useState(false);
  const latestOnDenied = useRef(onDenied);
  latestOnDenied.current = onDenied;
  useEffect(() => {
    let isShown = true;
    async function ask() {
      const before = await readAccess('camera');
      // After a dismissed question, Android claims that access was refused for good, so `canAsk` is read
      // before asking.
      const isGranted = before.granted || (await askForAccess('camera'));
      if (!isShown) return;
      if (isGranted) setGranted(true);
      else latestOnDenied.current(!before.canAsk);
    }
    ask().catch(() => isShown && latestOnDenied.current(false));
    return () => {
      isShown = false;
    };
  }, []);
  return granted;
}

export function VoiceCallCamera({ facing, onFlip, onDenied, fullScreen = false }: VoiceCallCameraProps) {
  const copy = useCopy(VOICE_COPY);
  const { colors } = useTheme();
  const granted = useCameraGranted(onDenied);
  const picture = granted && <LivePicture facing={facing} onRefused={() => onDenied(true)} />;
  if (fullScreen || !granted) return picture || null;
  return (
    <View style={styles.preview}>
      <View style={styles.box}>
        {picture}
        <Touchable accessibilityLabel={copy.flip} hitSlop={6} onPress={onFlip} style={styles.flip}>
          <Ionicons name="camera-reverse-outline" size={16} color="#fff" />
        </Touchable>
      </View>
      <Text style={[styles.explanation, { color: colors.textDim }]}>{copy.cameraSees}</Text>
    </View>
  );
}

function LivePicture({
  facing,
  onRefused,
}: Pick<VoiceCallCameraProps, 'facing'> & { onRefused: () => void }) {
  const camera = useRef<CallCameraHandle>(null);
  const frames = useRef<ReturnType<typeof grabFrames>>(undefined);
  const [isReady, setReady] = useState(false);
  const isSpeaking = useSharedVoiceCall((call) => call.pending);

  useEffect(() => cameraOff, []);
  useEffect(() => {
    if (!isReady) return;
    const grabber = grabFrames(async () => (await camera.current?.frame()) ?? null, sendFrame);
    frames.current = grabber;
    return grabber.stop;
  }, [isReady]);
  useEffect(() => {
    if (isSpeaking) frames.current?.takeSoon();
  }, [isSpeaking]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the user switches cameras
  useEffect(() => frames.current?.flip(), [facing]);

  return (
    <CallCamera
      ref={camera}
      facing={facing}
      onReady={() => setReady(true)}
      onFailed={() => setReady(false)}
      onRefused={onRefused}
    />
  );
}

const styles = StyleSheet.create({
  preview: { flexDirection: 'row', alignItems: 'center', gap: space.md, padding: space.sm },
  box: { width: 84, height: 112, borderRadius: 12, overflow: 'hidden', backgroundColor: '#000' },
  flip: {
    position: 'absolute',
    right: 4,
    bottom: 4,
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  explanation: { flex: 1, fontSize: 14, lineHeight: 20 },
});
