import type { AudioPlayer, AudioStatus } from 'expo-audio';
import { changeAudioMode } from './audioMode';
import { onListening } from './callInProgress';
import { onHeadphonesGone } from './headphones';
import { openSound, type SoundSource } from './openSound';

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
  private isOnLockScreen = false;
  private readonly stopWaiting: readonly (() => void)[];

  constructor(source: SoundSource, updateInterval = 500) {
    this.player = openSound(source, updateInterval);
    this.stopWaiting = [onListening(this.makeWay), onHeadphonesGone(this.pause)];
  }

  play = () => this.player.play();
  pause = () => this.player.pause();
  seekToMillis = (position: number) => this.player.seekTo(Math.max(0, position) / 1000);
  status = (): ManagedPlayerStatus => statusOf(this.player.currentStatus);

  /** What sounds can be paused and moved there, under this title. */
  setActiveForLockScreen(title: string) {
    this.isOnLockScreen = true;
    this.player.setActiveForLockScreen(true, { title }, { showSeekBackward: true, showSeekForward: true });
  }
  clearLockScreenControls() {
    if (this.isOnLockScreen) this.player.clearLockScreenControls();
    this.isOnLockScreen = false;
  }

  /** Nobody shall let it go on from the lock screen, either. */
  private makeWay = () => {
    this.pause();
    this.clearLockScreenControls();
  };

  /** A new listener takes the place of the one before. */
  onStatusUpdate(listener: (status: ManagedPlayerStatus) => void) {
    this.listening?.remove();
    let hasFailed = false;
    this.listening = this.player.addListener('playbackStatusUpdate', (news) => {
      const status = statusOf(news);
      // Told once: the next status, which follows at once, says nothing of it.
      hasFailed = status.failed || (hasFailed && !status.isLoaded);
      // Android's goes on playing at its end: taken back to the start, it would be heard again and again.
      if (status.didJustFinish) this.player.pause();
      listener({ ...status, failed: hasFailed });
    });
  }

  release() {
    if (this.released) return;
    this.released = true;
    for (const stop of this.stopWaiting) stop();
    this.listening?.remove();
    this.clearLockScreenControls();
    // On Android, one that is only removed plays on, and nobody can stop it.
    this.player.pause();
    this.player.remove();
    this.player.release();
  }
}

/** Sound comes out of the loudspeaker, also on a phone that is silent, and other apps go on more quietly. */
export const playAloud = (): Promise<void> =>
  changeAudioMode({
    allowsRecording: false,
    playsInSilentMode: true,
    shouldPlayInBackground: false,
    interruptionMode: 'duckOthers',
    shouldRouteThroughEarpiece: false,
  }).catch(() => {});
