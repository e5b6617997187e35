import { useRef } from 'react';
import { type GestureResponderEvent, StyleSheet, useWindowDimensions, View } from 'react-native';
import { COMPOSER_MIN_HEIGHT } from '@/composer/input/composerHeight';
import { Spinner } from '@/ui/controls/Spinner';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type ReleaseZone, type TakePhase, voiceReleaseZone } from '@/voice/capture/takeRules';

type HoldToTalkPadProps = {
  phase: TakePhase;
  label: string;
  hint: string;
  onHold: () => void;
  /** Called when the finger enters or leaves an area where releasing doesn't send. Null: releasing sends. */
  onZone: (zone: ReleaseZone | null) => void;
  onRelease: (zone: ReleaseZone | null) => void;
};

export function HoldToTalkPad({ phase, label, hint, onHold, onZone, onRelease }: HoldToTalkPadProps) {
  const { colors } = useTheme();
  const { width } = useWindowDimensions();
  /** The touch that started the recording; other touches are ignored. */
  const touch = useRef<{ startY: number; zone: ReleaseZone | null } | null>(null);
  const isHeld = phase === 'starting' || phase === 'recording';

  const move = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    if (!touch.current) return;
    const zone = voiceReleaseZone({ startY: touch.current.startY, pageX, pageY, screenWidth: width });
    if (zone === touch.current.zone) return;
    touch.current.zone = zone;
    onZone(zone);
  };
  const endTouch = (zone?: ReleaseZone) => {
    const ended = touch.current;
    touch.current = null;
    if (ended) onRelease(zone ?? ended.zone);
  };

  return (
    <View
      accessible
      accessibilityRole="button"
      accessibilityLabel={`${label}。${hint}`}
      accessibilityState={{ busy: phase === 'transcribing' }}
      onStartShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={({ nativeEvent }) => {
        if (phase !== 'idle') return;
        touch.current = { startY: nativeEvent.pageY, zone: null };
        onHold();
      }}
      onResponderMove={move}
      onResponderRelease={() => endTouch()}
      onResponderTerminate={() => endTouch('cancel')}
      style={[styles.pad, { backgroundColor: isHeld ? colors.borderHi : colors.surfaceAlt }]}
    >
      {phase === 'transcribing' ? (
        <Spinner style={styles.spinner} />
      ) : (
        <Text numberOfLines={1} style={[styles.label, { color: colors.text }]}>
          {label}
        </Text>
      )}
      <Text numberOfLines={1} style={[styles.hint, { color: colors.textDim }]}>
        {hint}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pad: {
    minHeight: COMPOSER_MIN_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 1,
    paddingHorizontal: 12,
    borderRadius: radius.md,
    userSelect: 'none',
  },
  label: { fontSize: 16, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 11, lineHeight: 14 },
  spinner: { height: 20 },
});
