import { useEffect, useRef } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ManagedAudioPlayer, preparePlayback } from '@/platform/sound/audioPlayer';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';

/** Returns the function that plays a voice sample. */
export function usePreview() {
  const player = useRef<ManagedAudioPlayer | null>(null);
  const isMounted = useRef(true);
  const stop = () => {
    player.current?.release();
    player.current = null;
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only on unmount
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      stop();
    };
  }, []);

  return async (address: string | null | undefined) => {
    if (!address) return;
    await preparePlayback();
    if (!isMounted.current || voiceCallInProgress()) return;
    stop();
    const newPlayer = new ManagedAudioPlayer({ uri: mediaUrl(address) });
    player.current = newPlayer;
    newPlayer.onStatusUpdate(({ didJustFinish, failed }) => {
      if ((didJustFinish || failed) && player.current === newPlayer) stop();
    });
    newPlayer.play();
  };
}
