import { useEffect, useEffectEvent } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useVideoPlayer, VideoStage } from './videoPlayer';
import type { VideoStatus as PlayerStatus, VideoSource } from './videoPlayerTypes';

export type VideoStatus = Exclude<PlayerStatus, 'idle'>;

type VideoPlayerViewProps = VideoSource & {
  autoPlay?: boolean;
  /** False pauses the video. */
  active?: boolean;
  onStatus?: (status: VideoStatus) => void;
  onFullscreenEnter?: () => void;
  onFullscreenExit?: () => void;
  style?: StyleProp<ViewStyle>;
};

export function VideoPlayerView(props: VideoPlayerViewProps) {
  const { uri, headers, autoPlay = false, active = true, onStatus, ...stage } = props;
  const player = useVideoPlayer({ uri, headers }, autoPlay && active);
  useEffect(() => {
    if (!active) player.pause();
  }, [player, active]);
  const reportStatus = useEffectEvent((status: PlayerStatus) =>
    onStatus?.(status === 'idle' ? 'loading' : status),
  );
  useEffect(() => {
    reportStatus(player.status());
    return player.onStatus((status) => reportStatus(status));
  }, [player]);
  return <VideoStage player={player} {...stage} />;
}
