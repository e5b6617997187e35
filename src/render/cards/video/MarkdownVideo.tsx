import { useIsFocused } from 'expo-router';
import { useContext, useState } from 'react';
import { StyleSheet } from 'react-native';
import { isFromOutside, isOwnMediaUrl, mediaUrl } from '@/api/addresses/mediaAddresses';
import { VideoPlayerView } from '@/platform/video/VideoPlayerView';
import { withoutVideoMarker } from '@/render/media/mediaIdentity';
import { useMediaWidth } from '@/render/media/mediaWidth';
import { TapToPlay } from '@/render/media/TapToPlay';
import { VideoSourceContext } from '@/render/media/VideoSourceContext';
import { HoldDrawerSwipe } from '@/ui/controls/HoldDrawerSwipe';
import { useFullscreenRotation } from '@/ui/orientation/orientationHooks';
import { ChatVideoCard } from './ChatVideoCard';

const HEIGHT_TO_WIDTH = 9 / 16;

export function MarkdownVideo({ src, alt, messageId }: { src: string; alt?: string; messageId?: string }) {
  const source = withoutVideoMarker(src);
  return isOwnMediaUrl(source) ? (
    <ChatVideoCard source={source} name={alt} messageId={messageId} />
  ) : (
    <ExternalVideo key={source} src={source} />
  );
}

export function ExternalVideo({ src }: { src: string }) {
  const width = useMediaWidth();
  const { enter, exit } = useFullscreenRotation();
  const [tapped, setTapped] = useState(false);
  const active = useIsFocused();
  const getVideoSource = useContext(VideoSourceContext);
  // Only the first headers are used: a new access token must not load the video again.
  const [source] = useState(() => getVideoSource(src));
  const uri = source?.uri ?? mediaUrl(src);
  if (!uri) return null;
  return (
    <HoldDrawerSwipe style={[styles.stage, { width, height: width * HEIGHT_TO_WIDTH }]}>
      {tapped || !isFromOutside(src) ? (
        <VideoPlayerView
          key={uri}
          uri={uri}
          headers={source?.headers}
          active={active}
          autoPlay={tapped}
          onFullscreenEnter={enter}
          onFullscreenExit={exit}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <TapToPlay uri={src} onPress={() => setTapped(true)} />
      )}
    </HoldDrawerSwipe>
  );
}

const styles = StyleSheet.create({
  stage: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    marginVertical: 6,
    borderRadius: 10,
    backgroundColor: '#000',
    overflow: 'hidden',
  },
});
