import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** "idle" without a source; "loading" also when a video waits for more of itself. */
export type VideoStatus = 'idle' | 'loading' | 'ready' | 'failed';

export type VideoSource = {
  uri: string;
  /** Sent with every request for the video; browsers can't. */
  headers?: Record<string, string>;
};

/** Times in seconds. */
export type VideoPlayer = {
  /** Takes the place of what was there, and doesn't start by itself. */
  load(uri: string): Promise<void>;
  play(): void;
  pause(): void;
  seek(position: number): void;
  position(): number;
  status(): VideoStatus;
  isPlaying(): boolean;
  /** Told at every change. Gives back how to stop listening. */
  onStatus(listener: (status: VideoStatus) => void): () => void;
  onPlaying(listener: (isPlaying: boolean) => void): () => void;
};

export type VideoStageHandle = { enterFullscreen(): Promise<void> };

export type VideoStageProps = {
  ref?: Ref<VideoStageHandle>;
  player: VideoPlayer;
  /** How the screen is held while the video fills it. */
  orientation?: 'default' | 'landscape' | 'portraitUp';
  onFirstFrame?: () => void;
  onFullscreenEnter?: () => void;
  onFullscreenExit?: () => void;
  style?: StyleProp<ViewStyle>;
};
