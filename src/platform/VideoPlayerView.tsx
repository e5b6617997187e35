import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect, useEffectEvent } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type VideoStatus = 'loading' | 'ready' | 'failed';

export type VideoPlayerViewProps = {
  uri: string;
  /** Sent with every request for the video. */
  headers?: Record<string, string>;
  /** Starts by itself. */
  autoPlay?: boolean;
  /** Told at once how it stands, and at every change. */
  onStatus?: (status: VideoStatus) => void;
  onFullscreenEnter?: () => void;
  onFullscreenExit?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A video with the controls of the system. The whole picture shows, with bars where the shapes differ. */
export function VideoPlayerView({
  uri,
  headers,
  autoPlay = false,
  onStatus,
  onFullscreenEnter,
  onFullscreenExit,
  style,
}: VideoPlayerViewProps) {
  const player = useVideoPlayer({ uri, headers }, (made) => {
    if (autoPlay) made.play();
  });
  const tell = useEffectEvent((status: typeof player.status) =>
    onStatus?.(status === 'readyToPlay' ? 'ready' : status === 'error' ? 'failed' : 'loading'),
  );
  useEffect(() => {
    tell(player.status);
    const listener = player.addListener('statusChange', ({ status }) => tell(status));
    return () => listener.remove();
  }, [player]);
  return (
    <VideoView
      player={player}
      nativeControls
      contentFit="contain"
      onFullscreenEnter={onFullscreenEnter}
      onFullscreenExit={onFullscreenExit}
      style={style}
    />
  );
}
