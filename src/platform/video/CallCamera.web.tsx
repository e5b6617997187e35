import { useEffect, useImperativeHandle, useRef } from 'react';
import { frameOf } from '@/platform/pictures/browserFrames';
import type { CallCameraProps } from './callCameraTypes';

const WIDTH = 1280;
const SIDES = { front: 'user', back: 'environment' };

export function CallCamera({ ref, facing, onReady, onFailed, onRefused }: CallCameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  const told = useRef({ onReady, onFailed, onRefused });
  told.current = { onReady, onFailed, onRefused };
  useImperativeHandle(ref, () => ({
    frame: async () => video.current && frameOf(video.current),
  }));
  useEffect(() => {
    let isOver = false;
    let picture: MediaStream | null = null;
    async function open() {
      const wishes = { facingMode: SIDES[facing], width: { ideal: WIDTH } };
      const opened = await navigator.mediaDevices.getUserMedia({ video: wishes });
      picture = opened;
      if (isOver || !video.current) return close();
      for (const track of opened.getTracks()) track.onended = () => told.current.onFailed();
      video.current.srcObject = opened;
      await video.current.play();
      if (!isOver) told.current.onReady();
    }
    const close = () => {
      for (const track of picture?.getTracks() ?? []) track.stop();
    };
    open().catch(() => !isOver && told.current.onRefused());
    return () => {
      isOver = true;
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
