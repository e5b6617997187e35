import { type ReactNode, type Ref, useEffect, useRef } from 'react';
import { Platform, View } from 'react-native';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { announceRecordingStart } from '@/voice/capture/announceRecordingStart';
import type { TakePhase } from '@/voice/capture/takeRules';
import { ComposerSendButton } from './ComposerButtons';
import { DictationWave } from './DictationWave';

type ComposerDictationBarProps = {
  phase: TakePhase;
  /** Levels of the microphone from 0 to 1, newest last. */
  levels: readonly number[];
  onCancel: () => void;
  onStop: () => void;
  onSend: () => void;
  stopDisabled?: boolean;
  sendDisabled?: boolean;
  labels: { cancel: string; transcribing: string; stop: string; send: string };
};

export function ComposerDictationBar({
  phase,
  levels,
  onCancel,
  onStop,
  onSend,
  stopDisabled = false,
  sendDisabled = false,
  labels,
}: ComposerDictationBarProps) {
  const { colors } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const recording = phase === 'recording';
  const stopButton = useRef<View>(null);
  useEffect(() => {
    if (!recording) return;
    announceRecordingStart();
    // The button that started the dictation is hidden now, so the keyboard focus moves to this one.
    if (Platform.OS === 'web') stopButton.current?.focus();
  }, [recording]);
  return (
    <View style={styles.dictationBar} pointerEvents="box-none">
      <RoundButton label={labels.cancel} onPress={onCancel}>
        <Ionicons name="close" size={18} color={colors.text} />
      </RoundButton>
      <View style={styles.dictationCenter} accessibilityLiveRegion="polite">
        {phase === 'transcribing' ? (
          <Text numberOfLines={1} style={styles.dictationLabel}>
            {labels.transcribing}
          </Text>
        ) : (
          <DictationWave levels={levels} />
        )}
      </View>
      <RoundButton
        ref={stopButton}
        label={labels.stop}
        onPress={onStop}
        disabled={stopDisabled}
        busy={!recording}
        dimmed={recording && stopDisabled}
      >
        {recording ? (
          <View style={styles.dictationStop} />
        ) : (
          <Spinner style={{ transform: [{ scale: 0.8 }] }} />
        )}
      </RoundButton>
      <ComposerSendButton accessibilityLabel={labels.send} enabled={!sendDisabled} onPress={onSend} />
    </View>
  );
}

type RoundButtonProps = {
  ref?: Ref<View>;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
  dimmed?: boolean;
  children: ReactNode;
};

function RoundButton({ ref, label, onPress, disabled = false, busy, dimmed, children }: RoundButtonProps) {
  const { colors, ui } = useTheme();
  return (
    <Touchable
      ref={ref}
      accessibilityLabel={label}
      accessibilityState={{ disabled, busy }}
      disabled={disabled}
      hitSlop={5}
      onPress={onPress}
      style={[createChatLayoutStyles(colors).dictationRound, dimmed && ui.btnDisabled]}
    >
      {children}
    </Touchable>
  );
}
