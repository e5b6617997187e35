import type { AudioPlayer, AudioStatus } from 'expo-audio';
import { onAppLeft } from '../system/appLeft';
import { changeAudioMode } from './audioMode';
import { onMicrophoneUse } from './callInProgress';
import { onHeadphonesGone } from './headphones';
import { beginSound } from './oneSound';
import { openSound, type SoundSource } from './openSound';

export type ManagedPlayerStatus = {
  isLoaded: boolean;
  durationMillis: number;
  positionMillis: number;
  didJustFinish: boolean;
  playing: boolean;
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

export class ManagedAudioPlayer {
  private readonly player: AudioPlayer;
  private statusSubscription: { remove(): void } | null = null;
  private released = false;
  private isOnLockScreen = false;
  private readonly subscriptions: readonly (() => void)[];

  constructor(source: SoundSource, updateInterval = 500) {
    this.player = openSound(source, updateInterval);
    this.subscriptions = [
      onMicrophoneUse(this.yieldToMicrophone),
      onHeadphonesGone(this.pause),
      // Android pauses the sound by itself, but also resumes it when the user returns, even hours later.
      onAppLeft(this.pause),
    ];
  }

  play = () => {
    beginSound(this);
    // A video that begins halves the volume of this player, and the library doesn't restore it.
    this.player.volume = 1;
    this.player.play();
  };
  pause = () => {
    // The event that pauses the player may have released it just before, and Android throws on released players.
    if (!this.released) this.player.pause();
  };
  seekToMillis = (position: number) => this.player.seekTo(Math.max(0, position) / 1000);
  status = (): ManagedPlayerStatus => statusOf(this.player.currentStatus);

  setActiveForLockScreen(title: string) {
    this.isOnLockScreen = true;
    this.player.setActiveForLockScreen(true, { title }, { showSeekBackward: true, showSeekForward: true });
  }
  clearLockScreenControls() {
    if (this.isOnLockScreen) this.player.clearLockScreenControls();
    this.isOnLockScreen = false;
  }

  /** Also removes the lock screen controls, so that the user can't resume the sound during a recording or call. */
  private yieldToMicrophone = () => {
    this.pause();
    this.clearLockScreenControls();
  };

  /** Replaces the previous listener. */
  onStatusUpdate(listener: (status: ManagedPlayerStatus) => void) {
    this.statusSubscription?.remove();
    let hasFailed = false;
    this.statusSubscription = this.player.addListener('playbackStatusUpdate', (event) => {
      const status = statusOf(event);
      // Only one status contains the error; the next ones don't, although the sound still isn't loaded.
      hasFailed = status.failed || (hasFailed && !status.isLoaded);
      // At the end, Android's player stays in play mode and would start again after seeking back.
      if (status.didJustFinish) this.player.pause();
      listener({ ...status, failed: hasFailed });
    });
  }

  release() {
    if (this.released) return;
    this.released = true;
    for (const unsubscribe of this.subscriptions) unsubscribe();
    this.statusSubscription?.remove();
    this.clearLockScreenControls();
    // On Android, a player that is removed without a pause keeps playing.
    this.player.pause();
    this.player.remove();
    this.player.release();
  }
}

/** Call this before playing, because a recording may have left the phone in another audio mode. */
export const preparePlayback = (): Promise<void> =>
  changeAudioMode({
    allowsRecording: false,
    playsInSilentMode: true,
    shouldPlayInBackground: false,
    interruptionMode: 'duckOthers',
    shouldRouteThroughEarpiece: false,
  }).catch(() => {});
