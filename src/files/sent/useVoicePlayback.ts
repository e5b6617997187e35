import { useEffect, useRef, useState } from 'react';
import { isFromOutside } from '@/api/addresses/mediaAddresses';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { ManagedAudioPlayer, preparePlayback } from '@/platform/sound/audioPlayer';

type VoiceState = 'idle' | 'loading' | 'playing' | 'failed';

const UPDATE_MS = 250;
/** A message that was paused this close to its end starts from the beginning. */
const END_MS = 50;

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
  copy?: string;
};

/**
 * `known` is the length that the message contains, if any; `seconds` is the real length once the recording
 * has loaded.
 */
export function useVoicePlayback({ url, name, copy }: VoiceSource, known: number) {
  const [state, setState] = useState<VoiceState>('idle');
  const [learned, setLearned] = useState(0);
  const player = useRef<ManagedAudioPlayer | null>(null);
  // Android stops the sound when the screen turns off.
  useKeepAwakeWhile(state === 'playing');

  const playerOf = () => {
    if (player.current) return player.current;
    const made = new ManagedAudioPlayer({ uri: copy ?? url, name }, UPDATE_MS);
    player.current = made;
    let sounds = false;
    made.onStatusUpdate(({ failed, isLoaded, durationMillis, didJustFinish, playing }) => {
      if (failed) {
        made.release();
        player.current = null;
        setState((last) => (last === 'idle' ? last : 'failed'));
      }
      if (!isLoaded) return;
      if (playing !== sounds) {
        sounds = playing;
        // Android pauses the sound for calls and other apps, and may resume it afterwards.
        setState((last) => (last === 'loading' || last === 'failed' ? last : playing ? 'playing' : 'idle'));
      }
      if (durationMillis > 0) setLearned(durationMillis / 1000);
      if (!didJustFinish) return;
      setState('idle');
      made.seekToMillis(0).catch(() => {});
    });
    return made;
  };

  // Removes the access token, because a new token must not restart the message.
  const address = canonicalApiUrl(url);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each address has a player of its own
  useEffect(() => {
    setState('idle');
    setLearned(0);
    if (url && !(known > 0) && !isFromOutside(url)) playerOf();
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
    const mine = { player, stop: pause };
    current = mine;
    setState('loading');
    try {
      await preparePlayback();
      if (current !== mine) return;
      const sound = playerOf();
      const { isLoaded, durationMillis, positionMillis } = sound.status();
      if (isLoaded && durationMillis > 0 && positionMillis >= durationMillis - END_MS)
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
  return { state, seconds: learned || known, toggle };
}
