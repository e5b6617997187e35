/*
 * Plays a video inside a platform's card and calls `onError` when it fails or takes too long. The
 * outer component renders nothing without an address; the inner one keeps the player's reports in
 * one state, and an effect on that state decides when to give up.
 */
import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet } from 'react-native';
import { VideoPlayerView, type VideoStatus } from '@/platform/video/VideoPlayerView';
import { HoldDrawerSwipe } from '@/ui/controls/HoldDrawerSwipe';
import { useFullscreenRotation } from '@/ui/orientation/orientationHooks';

const LOAD_TIMEOUT_MS = 12_000;

type PlatformInlineVideoProps = { uri: string; autoPlay?: boolean; onError: () => void };

/**
 * The key remounts the player when the address changes, so the status returns to "loading" and the
 * time limit starts afresh.
 */
export const PlatformInlineVideo = (props: PlatformInlineVideoProps) =>
  props.uri ? <Player key={props.uri} {...props} /> : null;

function Player({ uri, autoPlay = false, onError }: PlatformInlineVideoProps) {
  const rotation = useFullscreenRotation();
  const active = useIsFocused();
  const [status, setStatus] = useState<VideoStatus>('loading');
  const fail = useEffectEvent(onError);

  useEffect(() => {
    if (status === 'failed') fail();
    if (status !== 'loading') return;
    const timer = setTimeout(() => fail(), LOAD_TIMEOUT_MS);
    // Any change away from "loading" clears the timer, as does unmounting, so a video that is
    // ready in time isn't reported later.
    return () => clearTimeout(timer);
  }, [status]);

  return (
    <HoldDrawerSwipe style={StyleSheet.absoluteFill}>
      <VideoPlayerView
        uri={uri}
        autoPlay={autoPlay}
        active={active}
        // Buffering in the middle of a video doesn't count as loading again.
        onStatus={(next) => setStatus((now) => (now === 'ready' && next === 'loading' ? now : next))}
        onFullscreenEnter={rotation.enter}
        onFullscreenExit={rotation.exit}
        style={StyleSheet.absoluteFill}
      />
    </HoldDrawerSwipe>
  );
}
