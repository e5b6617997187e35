/*
 * Shows a text to read aloud and, below it, the controls that suit the state of the recording: a
 * start button, the running time with a button to finish, or the recorded sample. Phase, sample,
 * error and actions come from `recording`; only the playback is handled here. `working` blocks
 * starting, playing and recording again, but not the button that finishes a running recording.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockTime } from '@/files/sent/sentFiles';
import { useVoicePlayback } from '@/files/sent/useVoicePlayback';
import { useCopy } from '@/i18n/useCopy';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CLONE_COPY } from './cloneCopy';
import { RecordingTime } from './RecordingTime';
import { type CloneRecording, MAX_SECONDS, MIN_SECONDS } from './useCloneRecording';
import type { VoiceSample } from './useKeptSample';

type RecordSectionProps = { recording: CloneRecording; working: boolean };

/**
 * The phase is checked before the sample, so a running recording is shown even if a sample exists.
 * The `key` mounts a new `RecordedSample` for each file, so that the playback state of one sample
 * isn't carried over to the next. The error has its own line below the controls, whichever of them
 * are shown.
 */
export function RecordSection({ recording, working }: RecordSectionProps) {
  const { colors, ui } = useTheme();
  const copy = useCopy(CLONE_COPY);
  const { phase, sample, error, recordAgain } = recording;
  return (
    <View>
      <View style={[ui.card, styles.script]}>
        <Text style={[styles.heading, { color: colors.textDim }]}>{copy.readAloud}</Text>
        <Text selectable style={[styles.text, { color: colors.text }]}>
          {copy.script}
        </Text>
      </View>
      <View style={styles.controls}>
        {phase === 'recording' || phase === 'stopping' ? (
          <RunningRecording recording={recording} />
        ) : sample ? (
          <RecordedSample key={sample.uri} sample={sample} working={working} onRecordAgain={recordAgain} />
        ) : (
          <StartButton recording={recording} working={working} />
        )}
      </View>
      <ErrorLine text={error} style={styles.centered} />
    </View>
  );
}

function StartButton({ recording: { phase, startRecording }, working }: RecordSectionProps) {
  const { colors } = useTheme();
  const copy = useCopy(CLONE_COPY);
  // Only `idle` allows a start, so a second tap during `starting` has no effect. The spinner and
  // the `busy` state tell the user that the first tap was received.
  const isDisabled = working || phase !== 'idle';
  return (
    <>
      <Touchable
        accessibilityLabel={copy.start}
        accessibilityHint={copy.startHint}
        accessibilityState={{ disabled: isDisabled, busy: phase === 'starting' }}
        disabled={isDisabled}
        onPress={startRecording}
        style={[styles.roundButton, { backgroundColor: colors.danger }]}
      >
        {phase === 'starting' ? (
          <Spinner color={colors.onDanger} />
        ) : (
          <Ionicons name="mic" size={28} color={colors.onDanger} />
        )}
      </Touchable>
      <Text style={[styles.hint, { color: colors.textDim }]}>{copy.startHint}</Text>
    </>
  );
}

/**
 * Stays on screen during `stopping`, too, until the phase changes. The bar shows the elapsed share
 * of the maximum: with a limit of 60 seconds, 15 seconds would fill 25%. It is hidden from screen
 * readers, because `RecordingTime` already gives them the time.
 */
function RunningRecording({
  recording: { phase, elapsed, stopRecording },
}: Pick<RecordSectionProps, 'recording'>) {
  const { colors } = useTheme();
  const copy = useCopy(CLONE_COPY);
  // The minimum itself is enough. Before it, the button is faint and the hint names the minimum;
  // from then on, the hint names the maximum.
  const isLongEnough = elapsed >= MIN_SECONDS;
  // Kept apart from `isLongEnough`, because `stopping` must block a second tap without making the
  // button and its spinner faint.
  const canFinish = phase === 'recording' && isLongEnough;
  return (
    <>
      <RecordingTime seconds={elapsed} maxSeconds={MAX_SECONDS} />
      <View style={[styles.track, { backgroundColor: colors.surfaceHi }]} aria-hidden>
        <View
          style={[styles.bar, { backgroundColor: colors.danger, width: `${(elapsed / MAX_SECONDS) * 100}%` }]}
        />
      </View>
      <Touchable
        accessibilityLabel={copy.finish}
        accessibilityHint={isLongEnough ? undefined : copy.minHint}
        accessibilityState={{ disabled: !canFinish, busy: phase === 'stopping' }}
        disabled={!canFinish}
        onPress={stopRecording}
        style={[styles.roundButton, { backgroundColor: colors.ink }, !isLongEnough && styles.faint]}
      >
        {phase === 'stopping' ? (
          <Spinner color={colors.onInk} />
        ) : (
          <Ionicons name="checkmark" size={30} color={colors.onInk} />
        )}
      </Touchable>
      <Text style={[styles.hint, { color: colors.textDim }]}>
        {isLongEnough ? copy.maxHint : copy.minHint}
      </Text>
    </>
  );
}

type RecordedSampleProps = { sample: VoiceSample; working: boolean; onRecordAgain: () => void };

/**
 * Lets the user listen to the sample or replace it. Both buttons are disabled while `working`, so
 * the sample can't be exchanged in the meantime. The duration is rounded down: 12.9 seconds are
 * shown as 12.
 */
function RecordedSample({ sample, working, onRecordAgain }: RecordedSampleProps) {
  const { colors, ui } = useTheme();
  const copy = useCopy(CLONE_COPY);
  const { state, toggle: togglePlayback } = useVoicePlayback({ url: sample.uri, name: '' }, sample.seconds);
  // In any other state, the button offers to play.
  const isPlaying = state === 'playing';
  // biome-ignore lint/correctness/useExhaustiveDependencies: stops the playback only when sending begins
  useEffect(() => {
    // The button is disabled by now, so the user couldn't stop the sound. `togglePlayback` works
    // in both directions, and without the check of `isPlaying` it could start a sample that is not
    // playing. If `isPlaying` were a dependency, the effect would also run at each change of the
    // playback.
    if (working && isPlaying) togglePlayback();
  }, [working]);
  return (
    <View style={[ui.card, styles.sample]}>
      <Touchable
        accessibilityLabel={isPlaying ? copy.pause : copy.play}
        accessibilityState={{ disabled: working }}
        disabled={working}
        onPress={togglePlayback}
        style={[styles.play, { backgroundColor: colors.accentSoft }]}
      >
        <Ionicons name={isPlaying ? 'pause' : 'play'} size={18} color={colors.text} />
      </Touchable>
      <Text style={[styles.fill, styles.text, { color: colors.text }]}>
        {copy.recorded(clockTime(Math.floor(sample.seconds)))}
      </Text>
      <PillButton label={copy.rerecord} disabled={working} onPress={onRecordAgain} />
    </View>
  );
}

/**
 * `controls` has a minimum height, so that the error line moves less when the controls change.
 * `roundButton` is a circle because its radius is half its width, and `track` cuts off a bar that
 * is wider than itself.
 */
const styles = StyleSheet.create({
  script: { padding: 16, gap: 6 },
  heading: { fontSize: 13, lineHeight: 18 },
  text: { fontSize: 16, lineHeight: 25 },
  controls: { minHeight: 168, alignItems: 'center', justifyContent: 'center', gap: 12, paddingVertical: 20 },
  roundButton: { width: 68, height: 68, borderRadius: 34, alignItems: 'center', justifyContent: 'center' },
  faint: { opacity: 0.3 },
  hint: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
  track: { alignSelf: 'stretch', height: 4, borderRadius: 2, overflow: 'hidden' },
  bar: { height: 4, borderRadius: 2 },
  sample: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  play: {
    width: 44,
    height: 44,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  fill: { flex: 1 },
  centered: { textAlign: 'center' },
});
