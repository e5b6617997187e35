import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** "idle" without a source; "loading" also while a playing video buffers. */
export type VideoStatus = 'idle' | 'loading' | 'ready' | 'failed';

export type VideoSource = {
  uri: string;
  /** Sent with each request for the video. Ignored in browsers. */
  headers?: Record<string, string>;
};

/** Times are in seconds. */
export type VideoPlayer = {
  load(uri: string): Promise<void>;
  play(): void;
  pause(): void;
  seek(position: number): void;
  position(): number;
  status(): VideoStatus;
  isPlaying(): boolean;
  onStatus(listener: (status: VideoStatus) => void): () => void;
  onPlaying(listener: (isPlaying: boolean) => void): () => void;
};

export type VideoStageHandle = { enterFullscreen(): Promise<void> };

export type VideoStageProps = {
  ref?: Ref<VideoStageHandle>;
  player: VideoPlayer;
  orientation?: 'default' | 'landscape' | 'portraitUp';
  onFirstFrame?: () => void;
  onFullscreenEnter?: () => void;
  onFullscreenExit?: () => void;
  style?: StyleProp<ViewStyle>;
};
