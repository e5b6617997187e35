import { useEffect, useRef, useState } from 'react';
import { isFromOutside } from '@/api/addresses/mediaAddresses';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { ManagedAudioPlayer, preparePlayback } from '@/platform/sound/audioPlayer';

type VoiceState = 'idle' | 'loading' | 'playing' | 'failed';

const UPDATE_EVERY_MS = 250;
/** A message that was paused this close to its end starts from the beginning. */
const END_TOLERANCE_MS = 50;

/**
 * Only one voice message plays at a time. The player identifies it, because the same message can be on two
 * screens.
 */
let current: { player: object; stop: () => void } | null = null;

/** Call this when a page with voice messages is left, because the user couldn't stop the sound any more. */
export function silenceVoiceMessage() {
  current?.stop();
  current = null;
}

type VoiceSource = {
  url: string;
  name: string;
  /** The URI of the same recording on this device. */
  localUri?: string;
};

/**
 * `statedSeconds` is the length that the message contains, or 0. The returned `seconds` are the real length once
 * the recording has loaded.
 */
export function useVoicePlayback({ url, name, localUri }: VoiceSource, statedSeconds: number) {
  const [state, setState] = useState<VoiceState>('idle');
  const [loadedSeconds, setLoadedSeconds] = useState(0);
  const player = useRef<ManagedAudioPlayer | null>(null);
  // Android stops the sound when the screen turns off.
  useKeepAwakeWhile(state === 'playing');

  const getPlayer = () => {
    if (player.current) return player.current;
    const newPlayer = new ManagedAudioPlayer({ uri: localUri ?? url, name }, UPDATE_EVERY_MS);
    player.current = newPlayer;
    const release = () => {
      newPlayer.release();
      player.current = null;
    };
    let wasPlaying = false;
    newPlayer.onStatusUpdate(({ failed, isLoaded, durationMillis, didJustFinish, playing }) => {
      if (failed) {
        release();
        setState((last) => (last === 'idle' ? last : 'failed'));
      }
      if (!isLoaded) return;
      if (playing !== wasPlaying) {
        wasPlaying = playing;
        // Android pauses the sound for calls and other apps, and may resume it afterwards.
        setState((last) => (last === 'loading' || last === 'failed' ? last : playing ? 'playing' : 'idle'));
      }
      if (durationMillis > 0) setLoadedSeconds(durationMillis / 1000);
      if (!didJustFinish) return;
      setState('idle');
      // Otherwise, the play button of headphones and cars would start the message again, not the music.
      release();
    });
    return newPlayer;
  };

  // Removes the access token, because a new token must not restart the message.
  const address = canonicalApiUrl(url);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each address has a player of its own
  useEffect(() => {
    setState('idle');
    setLoadedSeconds(0);
    // A player loads the recording, which tells its length.
    if (url && !(statedSeconds > 0) && !isFromOutside(url)) getPlayer();
    return () => {
      player.current?.release();
      player.current = null;
      if (current?.player === player) current = null;
    };
  }, [address]);

  const pause = () => {
    player.current?.pause();
    setState('idle');
  };

  const play = async () => {
    if (current && current.player !== player) current.stop();
    const thisMessage = { player, stop: pause };
    current = thisMessage;
    setState('loading');
    try {
      await preparePlayback();
      if (current !== thisMessage) return;
      const sound = getPlayer();
      const { isLoaded, durationMillis, positionMillis } = sound.status();
      if (isLoaded && durationMillis > 0 && positionMillis >= durationMillis - END_TOLERANCE_MS)
        await sound.seekToMillis(0);
      sound.play();
      setState('playing');
    } catch {
      setState('failed');
    }
  };

  const toggle = () => {
    if (state === 'playing') pause();
    else if (state !== 'loading') void play();
  };
  return { state, seconds: loadedSeconds || statedSeconds, toggle };
}
