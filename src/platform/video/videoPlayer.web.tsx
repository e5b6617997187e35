import { useEffect, useEffectEvent, useImperativeHandle, useLayoutEffect, useMemo, useRef } from 'react';
import { View } from 'react-native';
import { createEvent } from '@/lib/event';
import { displayUri } from '../files/fileSystem';
import { onMicrophoneUse } from '../sound/callInProgress';
import type { VideoPlayer, VideoSource, VideoStageProps, VideoStatus } from './videoPlayerTypes';

const elements = new WeakMap<VideoPlayer, HTMLVideoElement>();

/** The player owns its video element, so that playback continues when the video moves to another view. */
function createPlayer(): VideoPlayer & { release(): void } {
  const element = document.createElement('video');
  element.controls = true;
  element.playsInline = true;
  Object.assign(element.style, { width: '100%', height: '100%', objectFit: 'contain' });

  let status: VideoStatus = 'idle';
  let loads = 0;
  const statusChange = createEvent<[VideoStatus]>();
  const playingChange = createEvent<[boolean]>();
  const setStatus = (next: VideoStatus) => {
    // Removing the source also fires an "error" event.
    if (!element.hasAttribute('src') || next === status) return;
    status = next;
    statusChange.emit(next);
  };
  element.addEventListener('waiting', () => setStatus('loading'));
  element.addEventListener('canplay', () => setStatus('ready'));
  element.addEventListener('error', () => setStatus('failed'));
  element.addEventListener('play', () => playingChange.emit(true));
  element.addEventListener('pause', () => playingChange.emit(false));
  const unsubscribe = onMicrophoneUse(() => element.pause());

  const player = {
    async load(uri: string) {
      loads += 1;
      const load = loads;
      const address = await displayUri(uri);
      // Another video was loaded meanwhile, or the player was released.
      if (load !== loads) return;
      element.src = address;
      setStatus('loading');
    },
    /** Browsers refuse to play sound before the user's first tap or click; the user can then press play. */
    play: () => void element.play().catch(() => {}),
    pause: () => element.pause(),
    seek(position: number) {
      element.currentTime = position;
    },
    position: () => element.currentTime,
    status: () => status,
    isPlaying: () => !element.paused,
    onStatus: statusChange.subscribe,
    onPlaying: playingChange.subscribe,
    release() {
      unsubscribe();
      loads += 1;
      element.pause();
      element.removeAttribute('src');
      element.load();
    },
  };
  elements.set(player, element);
  return player;
}

export function useVideoPlayer(source: VideoSource | null, autoPlay = false): VideoPlayer {
  const uri = source?.uri;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each source needs a new player
  const player = useMemo(createPlayer, [uri]);
  const start = useEffectEvent(() => {
    if (autoPlay) player.play();
  });
  useEffect(() => {
    if (uri) player.load(uri).then(start, () => {});
    return player.release;
  }, [player, uri]);
  return player;
}

export function VideoStage({
  ref,
  player,
  onFirstFrame,
  onFullscreenEnter,
  onFullscreenExit,
  style,
}: VideoStageProps) {
  const containerRef = useRef<View>(null);
  const element = elements.get(player);
  useImperativeHandle(ref, () => ({ enterFullscreen: async () => element?.requestFullscreen() }));
  useLayoutEffect(() => {
    // In react-native-web, a view's ref is its DOM element.
    const container: unknown = containerRef.current;
    if (element && container instanceof HTMLElement) container.append(element);
    return () => element?.remove();
  }, [element]);

  const firstFrame = useEffectEvent(() => onFirstFrame?.());
  const handleFullscreenChange = useEffectEvent(() =>
    document.fullscreenElement === element ? onFullscreenEnter?.() : onFullscreenExit?.(),
  );
  useEffect(() => {
    if (!element) return;
    const listeners = { loadeddata: () => firstFrame(), fullscreenchange: () => handleFullscreenChange() };
    for (const [name, listener] of Object.entries(listeners)) element.addEventListener(name, listener);
    return () => {
      for (const [name, listener] of Object.entries(listeners)) element.removeEventListener(name, listener);
    };
  }, [element]);
  return <View ref={containerRef} style={style} />;
}
