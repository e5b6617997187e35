import { useEffect, useRef } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ManagedAudioPlayer, preparePlayback } from '@/platform/sound/audioPlayer';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';

export function usePreview() {
  const player = useRef<ManagedAudioPlayer | null>(null);
  const isShown = useRef(true);
  const stop = () => {
    player.current?.release();
    player.current = null;
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only on unmount
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      stop();
    };
  }, []);

  return async (address: string | null | undefined) => {
    if (!address) return;
    await preparePlayback();
    if (!isShown.current || voiceCallInProgress()) return;
    stop();
    const opened = new ManagedAudioPlayer({ uri: mediaUrl(address) });
    player.current = opened;
    opened.onStatusUpdate(({ didJustFinish, failed }) => {
      if ((didJustFinish || failed) && player.current === opened) stop();
    });
    opened.play();
  };
}
