import { useEffect, useEffectEvent } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useVideoPlayer, VideoStage } from './videoPlayer';
import type { VideoStatus as PlayerStatus, VideoSource } from './videoPlayerTypes';

export type VideoStatus = Exclude<PlayerStatus, 'idle'>;

export type VideoPlayerViewProps = VideoSource & {
  /** Starts by itself. */
  autoPlay?: boolean;
  /** False while another page is in front: the video waits. */
  active?: boolean;
  /** Told at once how it stands, and at every change. */
  onStatus?: (status: VideoStatus) => void;
  onFullscreenEnter?: () => void;
  onFullscreenExit?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A video from one address. */
export function VideoPlayerView(props: VideoPlayerViewProps) {
  const { uri, headers, autoPlay = false, active = true, onStatus, ...stage } = props;
  const player = useVideoPlayer({ uri, headers }, autoPlay && active);
  useEffect(() => {
    if (!active) player.pause();
  }, [player, active]);
  const tell = useEffectEvent((status: PlayerStatus) => onStatus?.(status === 'idle' ? 'loading' : status));
  useEffect(() => {
    tell(player.status());
    return player.onStatus((status) => tell(status));
  }, [player]);
  return <VideoStage player={player} {...stage} />;
}
