import { type AudioPlayer, type AudioStatus, createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import { onVoiceCallBegin } from './callInProgress';

/** Times in milliseconds. */
export type ManagedPlayerStatus = {
  isLoaded: boolean;
  durationMillis: number;
  positionMillis: number;
  didJustFinish: boolean;
  playing: boolean;
  /** The sound can't be had or played. */
  failed: boolean;
};

const millis = (seconds: number) => Math.max(0, seconds * 1000) || 0;

const statusOf = ({ error, duration, currentTime, ...status }: AudioStatus): ManagedPlayerStatus => ({
  isLoaded: status.isLoaded,
  durationMillis: millis(duration),
  positionMillis: millis(currentTime),
  didJustFinish: status.didJustFinish,
  playing: status.playing,
  failed: Boolean(error),
});

/** One sound. Whoever made it must release it. */
export class ManagedAudioPlayer {
  private readonly player: AudioPlayer;
  private listening: { remove(): void } | null = null;
  private released = false;
  private readonly stopWaitingForCalls: () => void;

  constructor(source: { uri: string; name?: string }, updateInterval = 500) {
    this.player = createAudioPlayer(source, { updateInterval });
    this.stopWaitingForCalls = onVoiceCallBegin(this.pause);
  }

  play = () => this.player.play();
  pause = () => this.player.pause();
  seekToMillis = (position: number) => this.player.seekTo(Math.max(0, position) / 1000);
  status = (): ManagedPlayerStatus => statusOf(this.player.currentStatus);

  /** A new listener takes the place of the one before. */
  onStatusUpdate(listener: (status: ManagedPlayerStatus) => void) {
    this.listening?.remove();
    this.listening = this.player.addListener('playbackStatusUpdate', (status) => listener(statusOf(status)));
  }

  release() {
    if (this.released) return;
    this.released = true;
    this.stopWaitingForCalls();
    this.listening?.remove();
    this.player.remove();
  }
}

/** Sound comes out of the loudspeaker, also on a phone that is silent, and other apps go on more quietly. */
export const playAloud = (): Promise<void> =>
  setAudioModeAsync({
    allowsRecording: false,
    playsInSilentMode: true,
    shouldPlayInBackground: false,
    interruptionMode: 'duckOthers',
    shouldRouteThroughEarpiece: false,
  }).catch(() => {});
