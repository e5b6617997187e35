/*
 * Draws a voice message as a row with a glyph and its length, which plays or pauses when pressed.
 * useVoicePlayback owns the sound and gives back the state, the length and toggle; the state then
 * picks the label, the glyph and the text. A press goes through playUnlessInCall first, so during
 * a call it ends in a notice and doesn't reach the player.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useTranslation } from '@/i18n/translation';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usePlayUnlessInCall } from './usePlayUnlessInCall';
import { useVoicePlayback } from './useVoicePlayback';

type VoiceMessageProps = {
  url: string;
  /** The URI of the same recording on this device. */
  localUri?: string;
  name?: string;
  /** In seconds. If missing, the length is read from the recording. */
  dur?: number;
  /** True in the user's own bubbles, which have the accent colour. */
  colored?: boolean;
  onLongPress?: () => void;
};

/**
 * One key for each state of useVoicePlayback. While loading, the label only describes the state,
 * because the row is disabled then.
 */
const LABELS = {
  idle: 'chat.voicePlay',
  loading: 'chat.voiceLoading',
  playing: 'chat.voicePause',
  failed: 'chat.voiceLoadFailed',
} as const;

/** In points: longer messages are wider, up to a minute. */
const widthOf = (seconds: number) =>
  Math.round(64 + 2.2 * (seconds > 0 ? Math.min(Math.max(seconds, 1), 60) : 8));

export function VoiceMessage({
  url,
  localUri,
  name = '',
  dur = 0,
  colored = false,
  onLongPress,
}: VoiceMessageProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // seconds starts as dur and becomes the real length once the recording has loaded, so the row
  // may change its width then. An unknown length counts as 8 seconds and gives 82 points; 60
  // seconds or more give 196.
  const { state, seconds, toggle } = useVoicePlayback({ url, localUri, name }, dur);
  const playUnlessInCall = usePlayUnlessInCall();
  const color = colored ? colors.onAccent : colors.text;
  // At least 1, so 0.4 seconds read 1" and not 0"; 12.6 read 13". An unknown length gives no text.
  const length = seconds > 0 ? `${Math.max(1, Math.round(seconds))}"` : '';
  const failed = state === 'failed';
  return (
    <Touchable
      accessibilityLabel={`${t(LABELS[state])} ${length}`.trim()}
      accessibilityState={{ busy: state === 'loading' }}
      disabled={state === 'loading'}
      onPress={() => playUnlessInCall(toggle)}
      onLongPress={onLongPress}
      delayLongPress={400}
      style={[styles.row, colored && styles.mirrored, { minWidth: widthOf(seconds) }]}
    >
      {state === 'loading' ? (
        <Spinner color={color} />
      ) : failed ? (
        <Ionicons name="refresh" size={18} color={colors.danger} />
      ) : (
        <WaveGlyph color={color} playing={state === 'playing'} mirrored={colored} />
      )}
      <Text style={[styles.length, { color }]}>{failed ? t('chat.voiceLoadFailed') : length}</Text>
    </Touchable>
  );
}

/**
 * From the smallest arc to the largest, the order in which they light up. Each path is also a
 * React key, so no two may be equal.
 */
const WAVE_ARCS = [
  'M7.5 10.2 A2.6 2.6 0 0 1 7.5 13.8',
  'M10.6 7.6 A6.3 6.3 0 0 1 10.6 16.4',
  'M13.7 5.2 A9.8 9.8 0 0 1 13.7 18.8',
];
const STEP_MS = 340;

type WaveGlyphProps = { color: string; playing: boolean; mirrored: boolean };

function WaveGlyph({ color, playing, mirrored }: WaveGlyphProps) {
  const reducedMotion = useReducedMotion();
  // With reduced motion, or while nothing plays, the arcs are all fully opaque.
  const isAnimated = playing && !reducedMotion;
  const [step, setStep] = useState(0);
  useEffect(() => {
    if (!isAnimated) return;
    // Starts each playback at the smallest arc, not where the last one stopped.
    setStep(0);
    // step runs 0, 1, 2, 0: one arc, two, then all three, in a round of 1020 ms.
    const timer = setInterval(() => setStep((last) => (last + 1) % WAVE_ARCS.length), STEP_MS);
    return () => clearInterval(timer);
  }, [isAnimated]);
  return (
    <Svg aria-hidden width={22} height={22} viewBox="0 0 22 22" style={mirrored && styles.flipped}>
      {WAVE_ARCS.map((arc, index) => (
        <Path
          key={arc}
          d={arc}
          stroke={color}
          strokeWidth={1.9}
          strokeLinecap="round"
          fill="none"
          opacity={!isAnimated || index <= step ? 1 : 0.25}
        />
      ))}
    </Svg>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 28,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
  },
  mirrored: { flexDirection: 'row-reverse' },
  flipped: { transform: [{ scaleX: -1 }] },
  length: {
    flexShrink: 1,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '500',
    fontVariant: ['tabular-nums'],
    opacity: 0.95,
  },
});
