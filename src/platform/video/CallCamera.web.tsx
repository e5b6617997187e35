import { useEffect, useImperativeHandle, useRef } from 'react';
import { frameOf } from '@/platform/pictures/browserFrames';
import type { CallCameraProps } from './callCameraTypes';

const IDEAL_WIDTH = 1280;
const FACING_MODES = { front: 'user', back: 'environment' };

export function CallCamera({ ref, facing, onReady, onFailed, onRefused }: CallCameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  const callbacks = useRef({ onReady, onFailed, onRefused });
  callbacks.current = { onReady, onFailed, onRefused };
  useImperativeHandle(ref, () => ({
    frame: async () => video.current && frameOf(video.current),
  }));
  useEffect(() => {
    let isClosed = false;
    let stream: MediaStream | null = null;
    async function open() {
      const constraints = { facingMode: FACING_MODES[facing], width: { ideal: IDEAL_WIDTH } };
      const opened = await navigator.mediaDevices.getUserMedia({ video: constraints });
      stream = opened;
      if (isClosed || !video.current) return close();
      for (const track of opened.getTracks()) track.onended = () => callbacks.current.onFailed();
      video.current.srcObject = opened;
      await video.current.play();
      if (!isClosed) callbacks.current.onReady();
    }
    const close = () => {
      for (const track of stream?.getTracks() ?? []) track.stop();
    };
    open().catch(() => !isClosed && callbacks.current.onRefused());
    return () => {
      isClosed = true;
      close();
    };
  }, [facing]);
  return (
    <video
      ref={video}
      muted
      playsInline
      aria-hidden
      style={{
        position: 'absolute',
        width: '100%',
        height: '100%',
        objectFit: 'cover',
        transform: facing === 'front' ? 'scaleX(-1)' : undefined,
      }}
    />
  );
}
