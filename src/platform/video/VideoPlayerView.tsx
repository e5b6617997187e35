import { useEffect, useEffectEvent } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useVideoPlayer, VideoStage } from './videoPlayer';
import type { VideoStatus as PlayerStatus, VideoSource } from './videoPlayerTypes';

export type VideoStatus = Exclude<PlayerStatus, 'idle'>;

export type VideoPlayerViewProps = VideoSource & {
  /** Starts by itself. */
  autoPlay?: boolean;
  /** Told at once how it stands, and at every change. */
  onStatus?: (status: VideoStatus) => void;
  onFullscreenEnter?: () => void;
  onFullscreenExit?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A video from one address. */
export function VideoPlayerView({ uri, headers, autoPlay, onStatus, ...stage }: VideoPlayerViewProps) {
  const player = useVideoPlayer({ uri, headers }, autoPlay);
  const tell = useEffectEvent((status: PlayerStatus) => onStatus?.(status === 'idle' ? 'loading' : status));
  useEffect(() => {
    tell(player.status());
    return player.onStatus((status) => tell(status));
  }, [player]);
  return <VideoStage player={player} {...stage} />;
}
