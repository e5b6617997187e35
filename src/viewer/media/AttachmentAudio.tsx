import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockTime } from '@/files/sent/sentFiles';
import { usePlayUnlessInCall } from '@/files/sent/usePlayUnlessInCall';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { ManagedAudioPlayer, type ManagedPlayerStatus, preparePlayback } from '@/platform/sound/audioPlayer';
import { SlideBar } from '@/ui/controls/SlideBar';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PreviewFailure } from '@/viewer/PreviewNotice';

const UPDATE_MS = 250;
const SEEK_STEP_S = 10;

type AttachmentAudioProps = {
  /** A local URI. */
  uri: string;
  name: string;
  onRetry?: () => void;
  onOpen?: () => void;
};

export function AttachmentAudio({ uri, name, onRetry, onOpen }: AttachmentAudioProps) {
  const playUnlessInCall = usePlayUnlessInCall();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { duration, position, isLoaded, isPlaying, failed, toggle, seek } = useAudioPlayer(
    uri,
    shownFileName(name),
  );
  const [dragged, setDragged] = useState<number | null>(null);
  const shownPosition = dragged ?? position;
  if (failed) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  const times = [shownPosition, duration].map((seconds) => clockTime(Math.floor(seconds)));
  return (
    <View style={styles.page}>
      <Ionicons name="musical-notes-outline" size={48} color={colors.textDim} style={styles.glyph} />
      <SlideBar
        label={t('files.playbackPosition')}
        min={0}
        max={Math.round(duration)}
        value={Math.round(shownPosition)}
        valueText={times.join(' / ')}
        position={duration > 0 ? shownPosition / duration : 0}
        disabled={!isLoaded || duration <= 0}
        onSlide={(fraction) => setDragged(fraction === null ? null : fraction * duration)}
        onPick={(fraction) => seek(fraction * duration)}
        onStep={(direction) => seek(shownPosition + direction * SEEK_STEP_S)}
      />
      <View style={styles.times}>
        {times.map((time, index) => (
          <Text key={index === 0 ? 'position' : 'duration'} style={[styles.time, { color: colors.textDim }]}>
            {time}
          </Text>
        ))}
      </View>
      <Touchable
        rippleBorderless
        disabled={!isLoaded}
        accessibilityLabel={t(isPlaying ? 'files.pausePlayback' : 'files.startPlayback')}
        accessibilityState={{ busy: !isLoaded, disabled: !isLoaded }}
        onPress={() => playUnlessInCall(toggle)}
        style={[styles.button, { backgroundColor: colors.surface }]}
      >
        {isLoaded ? (
          <Ionicons name={isPlaying ? 'pause' : 'play'} size={28} color={colors.text} />
        ) : (
          <Spinner />
        )}
      </Touchable>
    </View>
  );
}

const INITIAL_STATUS = {
  isLoaded: false,
  durationMillis: 0,
  positionMillis: 0,
  playing: false,
  failed: false,
};

function useAudioPlayer(uri: string, title: string) {
  const player = useRef<ManagedAudioPlayer | null>(null);
  const [status, setStatus] = useState<Omit<ManagedPlayerStatus, 'didJustFinish'>>(INITIAL_STATUS);
  const [failed, setFailed] = useState(false);
  useEffect(() => {
    const sound = new ManagedAudioPlayer({ uri }, UPDATE_MS);
    player.current = sound;
    sound.onStatusUpdate(setStatus);
    return () => {
      player.current = null;
      sound.release();
    };
  }, [uri]);

  // Android stops the sound when the screen turns off.
  useKeepAwakeWhile(status.playing);

  const duration = status.durationMillis / 1000;
  const position = Math.min(duration, status.positionMillis / 1000);

  const withPlayer = async (work: (sound: ManagedAudioPlayer) => Promise<void>) => {
    const sound = player.current;
    try {
      if (sound) await work(sound);
    } catch {
      if (player.current === sound) setFailed(true);
    }
  };
  const seek = (seconds: number) =>
    void withPlayer(async (sound) => {
      const positionMillis = Math.min(duration, Math.max(0, seconds)) * 1000;
      setStatus((now) => ({ ...now, positionMillis }));
      await sound.seekToMillis(positionMillis);
      // A paused player sends no updates.
      if (player.current === sound) setStatus(sound.status());
    });
  const toggle = () =>
    void withPlayer(async (sound) => {
      if (status.playing) return sound.pause();
      await preparePlayback();
      if (player.current === sound && position >= duration) await sound.seekToMillis(0);
      if (player.current !== sound) return;
      sound.setActiveForLockScreen(title);
      sound.play();
    });
  return {
    duration,
    position,
    isLoaded: status.isLoaded,
    isPlaying: status.playing,
    failed: failed || status.failed,
    toggle,
    seek,
  };
}

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 480, alignSelf: 'center', padding: 28, gap: 16 },
  glyph: { alignSelf: 'center', marginBottom: 20 },
  // The touch area of the progress bar extends below the bar, so the times are moved up.
  times: { flexDirection: 'row', justifyContent: 'space-between', marginTop: -16 },
  time: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  button: {
    width: 64,
    height: 64,
    borderRadius: 32,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
