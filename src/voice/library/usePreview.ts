import { useEffect, useRef } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { useIsMounted } from '@/lib/useIsMounted';
import { ManagedAudioPlayer, preparePlayback } from '@/platform/sound/audioPlayer';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';

/** Returns the function that plays a voice sample. */
export function usePreview() {
  const player = useRef<ManagedAudioPlayer | null>(null);
  const isMounted = useIsMounted();
  const stop = () => {
    player.current?.release();
    player.current = null;
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only on unmount
  useEffect(() => stop, []);

  return async (address: string | null | undefined) => {
    if (!address) return;
    await preparePlayback();
    if (!isMounted() || voiceCallInProgress()) return;
    stop();
    const newPlayer = new ManagedAudioPlayer({ uri: mediaUrl(address) });
    player.current = newPlayer;
    newPlayer.onStatusUpdate(({ didJustFinish, failed }) => {
      if ((didJustFinish || failed) && player.current === newPlayer) stop();
    });
    newPlayer.play();
  };
}
