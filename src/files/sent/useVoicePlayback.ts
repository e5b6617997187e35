import { useEffect, useRef, useState } from 'react';
import { isFromOutside } from '@/api/addresses/mediaAddresses';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { ManagedAudioPlayer, playAloud } from '@/platform/sound/audioPlayer';

export type VoiceState = 'idle' | 'loading' | 'playing' | 'failed';

const UPDATE_MS = 250;
/** So close to its end, a message starts over. */
const END_MS = 50;

/** Only one voice message plays at a time, also when the same one stands at two places. */
let current: { player: object; stop: () => void } | null = null;

/** Nobody could stop one that went on after its page was left. */
export function silenceVoiceMessage() {
  current?.stop();
  current = null;
}

type VoiceSource = { url: string; name: string /** The same sound on this device. */; copy?: string };

/** Plays and pauses a voice message, and finds out how long it is. `known` and `seconds` are its length. */
export function useVoicePlayback({ url, name, copy }: VoiceSource, known: number) {
  const [state, setState] = useState<VoiceState>('idle');
  const [learned, setLearned] = useState(0);
  const player = useRef<ManagedAudioPlayer | null>(null);
  // It falls silent when the screen goes dark.
  useKeepAwakeWhile(state === 'playing');

  const playerOf = () => {
    if (player.current) return player.current;
    const made = new ManagedAudioPlayer({ uri: copy ?? url, name }, UPDATE_MS);
    player.current = made;
    let sounds = false;
    made.onStatusUpdate(({ failed, isLoaded, durationMillis, didJustFinish, playing }) => {
      if (failed) {
        // The next tap loads it anew.
        made.release();
        player.current = null;
        setState((last) => (last === 'idle' ? last : 'failed'));
      }
      if (!isLoaded) return;
      if (playing !== sounds) {
        sounds = playing;
        // Calls, videos and other apps silence it, and may give the sound back.
        setState((last) => (last === 'loading' || last === 'failed' ? last : playing ? 'playing' : 'idle'));
      }
      if (durationMillis > 0) setLearned(durationMillis / 1000);
      if (!didJustFinish) return;
      setState('idle');
      made.seekToMillis(0).catch(() => {});
    });
    return made;
  };

  // With a new access token it is still the same.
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
      await playAloud();
      // It has gone from the screen, or another one was tapped.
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
